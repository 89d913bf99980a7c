// Capacitor runs this after it has put the app into a phone project.
// Apple's phones close an app that reaches for the camera or the album without saying what for.
import { readFile, writeFile } from 'node:fs/promises'

const media = '用于上传视频、图文信息、修改头像、保存图片等功能。'
const settings = {
  NSCameraUsageDescription: `<string>${media}</string>`,
  NSPhotoLibraryUsageDescription: `<string>${media}</string>`,
  NSPhotoLibraryAddUsageDescription: `<string>${media}</string>`,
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
