import type { PagePath } from '@/shell/pages'
import { usePage } from '@/shell/usePage'

/** The list that a page was opened from, of templates or of contracts. Back leads there also after a reload. */
export function useParentList() {
  const { query, frame } = usePage()
  const list: PagePath = query.type || query.signTem ? 'pages/manage/contract/template' : 'pages/manage/contract/index'
  frame.parent = list
  return list
}
