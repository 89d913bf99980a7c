// Capacitor runs this after it has put the app into a phone project.
// Apple's phones close an app that reaches for the camera, the album, the address book or the position without saying what for.
import { readFile, writeFile } from 'node:fs/promises'

const media = '用于上传视频、图文信息、修改头像、保存图片等功能。'
const settings = {
  NSCameraUsageDescription: `<string>${media}</string>`,
  NSPhotoLibraryUsageDescription: `<string>${media}</string>`,
  NSPhotoLibraryAddUsageDescription: `<string>${media}</string>`,
  NSContactsUsageDescription: '<string>用于从通讯录中选择联系人，添加为会员。</string>',
  NSLocationWhenInUseUsageDescription: '<string>用于标记场馆的地图坐标。</string>',
  // Saved exports and contracts show in the phone's own file app.
  UIFileSharingEnabled: '<true/>',
  LSSupportsOpeningDocumentsInPlace: '<true/>',
}

if (process.env.CAPACITOR_PLATFORM_NAME === 'ios') {
  const file = 'ios/App/App/Info.plist'
  const list = await readFile(file, 'utf8')
  const missing = Object.entries(settings).filter(([key]) => !list.includes(`<key>${key}</key>`))
  const lines = missing.map(([key, value]) => `\t<key>${key}</key>\n\t${value}\n`).join('')
  await writeFile(file, list.replace(/<\/dict>\s*<\/plist>/, `${lines}</dict>\n</plist>`))
}

// Android asks the user only for what is named here. The address book's plug-in asks for both at once.
const permissions = ['READ_CONTACTS', 'WRITE_CONTACTS', 'ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION']

if (process.env.CAPACITOR_PLATFORM_NAME === 'android') {
  const file = 'android/app/src/main/AndroidManifest.xml'
  const manifest = await readFile(file, 'utf8')
  const missing = permissions.filter((name) => !manifest.includes(`android.permission.${name}"`))
  const lines = missing.map((name) => `    <uses-permission android:name="android.permission.${name}" />\n`).join('')
  await writeFile(file, manifest.replace('</manifest>', `${lines}</manifest>`))
}
