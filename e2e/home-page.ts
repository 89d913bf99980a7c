import type { Page } from '@playwright/test'
import { button } from './studio'

export const DESIGNER = 'pages/manage/system/client/manage/homeManage'

/** A tap selects the block, a second one on its button edits it. */
export async function editBlock(page: Page, name: string) {
  await button(page, name).press('Enter')
  await button(page, `编辑${name}`).click()
}
