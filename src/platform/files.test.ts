import { expect, it } from 'vitest'
import { safeFileName } from './files'

it.each([
  ['岚栖瑜伽20240812-会员列表.xlsx', '岚栖瑜伽20240812-会员列表.xlsx'],
  ['../../etc/passwd', 'etcpasswd'],
  ['..\\合同/2024:08?.pdf', '合同202408.pdf'],
  ['a\u0000b\u202Efdp.exe\n', 'abfdp.exe'],
  ['店...名..pdf', '店.名.pdf'],
  ['..', 'lanqi'],
  [`${'长'.repeat(300)}.pdf`, `${'长'.repeat(80)}.pdf`],
])('makes %j a name that stays in its folder', (name, safe) => {
  expect(safeFileName(name)).toBe(safe)
})
