import { existsSync, readFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'

/** Tests and measurements run against the stand-in, whatever service and password this machine's settings name. */
export const ownStudio = {
  TZ: 'Asia/Shanghai',
  STUDIO_PASSWORD: 'studio123',
  VITE_MAIN_URL: '',
  VITE_BASE_URL: '',
  VITE_SOCKET_URL: '',
  VITE_SITE_URL: '',
  VITE_IMG_URL: '',
  VITE_IMG_STATIC: '',
}

/** The browser for journeys and measurements; undefined stands for the one that Playwright brings. */
export function findChromium() {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH
  // The shell has no window to draw, and leaves half of the processor to the app.
  const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome']
  const folders = (process.env.PATH ?? '').split(delimiter)
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find((file) => existsSync(file))
}

/** The command that installs a browser where none is found. */
export function chromiumInstaller() {
  const isRoot = process.getuid?.() === 0
  const ownBrowser = `npx playwright install ${isRoot ? '--with-deps ' : ''}chromium`
  const isDebian = existsSync('/etc/os-release') && /^ID=debian$/m.test(readFileSync('/etc/os-release', 'utf8'))
  const debianPackage = 'apt-get update && apt-get install -y --no-install-recommends chromium-headless-shell'
  return isRoot && isDebian ? `(${debianPackage}) || ${ownBrowser}` : ownBrowser
}
