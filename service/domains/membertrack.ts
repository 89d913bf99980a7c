import { Refusal } from '../db'
import type { Handlers } from '../handlers'
import { importMembers, templates } from '../member-import'
import { oneOf, text } from '../params'
import { venueOf } from '../rights'
import { readRows } from '../xlsx'

export const membertrack: Handlers<'membertrack'> = {
  Down: () => templates.people,
  DownCard: () => templates.cards,

  async Upload({ venues_id, type, excel }, context) {
    context.demand('s_user_vipcard_import')
    const venue = venueOf(context, venues_id)
    const file = context.files.get(text(excel, '请选择文件'))
    const sheet = file && (await readRows(file.content))
    if (!sheet) throw new Refusal('无法读取该文件，请另存为 .xlsx 格式后重试')
    return importMembers(context, venue, sheet, oneOf(type, [1, 2] as const) === 1)
  },
}
