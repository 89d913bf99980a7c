import { pages, type PagePath, type PageSettings, type TabPath } from './pages'

export const isTab = (path: PagePath): path is TabPath => 'tab' in pages[path]
/** The back key leaves the app from the tabs, and from the pages that a user without a login or a venue stands on. */
export const isRoot = (path: PagePath) =>
  isTab(path) || ['pages/login/index', 'pages/index/selectvenue', 'pages/public/maintain'].includes(path)
const isPage = (path: string): path is PagePath => Object.hasOwn(pages, path)

/** The tabs that lead to the menus of an area; the home tab leads to all others. */
const tabs: Record<string, TabPath> = {
  manage: 'pages/manage/index',
  subscribe: 'pages/manage/index',
  statistics: 'pages/data/index',
  market: 'pages/market-tools/market-tools',
  poster: 'pages/market-tools/market-tools',
}

/**
 * Where going back leads from a page that was opened by its address: from a record or form to the list or menu of its
 * folder, or of the next one above; from a menu to its tab.
 */
export function parentOf(path: PagePath): PagePath {
  const { parent }: PageSettings = pages[path]
  if (parent) return parent as PagePath
  const folders = path.split('/')
  const name = folders.pop()
  const [, area = ''] = folders
  const isMenu = name === 'index' || name === folders.at(-1)
  // The outermost folder, "pages", has no menu.
  while (!isMenu && folders.length > 1) {
    const folder = folders.join('/')
    const folderName = folders.pop()
    const found = ['list', 'index', folderName]
      .map((menu) => `${folder}/${menu}`)
      .filter(isPage)
      .find((other) => other !== path)
    if (found) return 'needsId' in pages[found] ? parentOf(found) : found
  }
  return tabs[area] ?? 'pages/index/index'
}
