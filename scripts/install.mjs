import { execSync } from 'node:child_process'
import { readFileSync } from 'node:fs'

/** Runs before anything is installed, so it uses nothing but Node.js. */
export function install() {
  // Node.js has this from 20.19 and 22.12 on, and the build tool needs it.
  if (!process.features.require_module) {
    console.error(`Node.js 20.19, 22.12 or later is needed; this is ${process.version}.`)
    process.exit(1)
  }
  if (isInstalled()) return
  console.log('Installing dependencies …')
  execSync('npm ci --include=dev --no-audit --no-fund', { stdio: 'inherit' })
}

/** Every package of the lock file is there, in its version. Optional ones may belong to other systems. */
function isInstalled() {
  try {
    const [wanted, present] = ['package-lock.json', 'node_modules/.package-lock.json'].map(
      (file) => JSON.parse(readFileSync(file, 'utf8')).packages,
    )
    return Object.entries(wanted).every(
      ([path, { version, optional }]) => !path || optional || present[path]?.version === version,
    )
  } catch {
    return false
  }
}
