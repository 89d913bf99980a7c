import { isPhone } from '@/platform/native'
import { preloads, type PagePath } from './pages'

/** What the build says about a source: its script, its styles, and the sources that it needs. */
interface Built {
  file: string
  css?: string[]
  imports?: string[]
}
let built: Promise<Record<string, Built>> | undefined
let latest: PagePath

/**
 * Fetches the pages that are likely to be next, file by file, while the browser has nothing else to do: those of the same
 * folder, and of the folders that the map names. They only lie ready; none runs before it is opened. A phone has them all.
 */
export async function preload(path: PagePath) {
  if (!import.meta.env.PROD || isPhone()) return
  latest = path
  await idle()
  const sources = await (built ??= fetch('/files.json').then((reply) => reply.json()))
  const folders = [folderOf(path), ...(preloads[path] ?? [])].map((folder) => `src/${folder}`)
  const files = new Set<string>()
  const collect = (source: string) => {
    const { file, css = [], imports = [] } = sources[source] ?? { file: '' }
    if (files.has(file)) return
    for (const part of [file, ...css]) files.add(part)
    imports.forEach(collect)
  }
  Object.keys(sources)
    .filter((source) => folders.includes(folderOf(source)))
    .forEach(collect)
  for (const file of files) {
    const { href } = new URL(file, location.origin)
    if (performance.getEntriesByName(href).length) continue
    await idle()
    if (path !== latest) return
    await fetch(href).then((reply) => reply.blob())
  }
}

const folderOf = (path: string) => path.slice(0, path.lastIndexOf('/'))
const idle = () => new Promise((resolve) => (window.requestIdleCallback ?? setTimeout)(resolve))
