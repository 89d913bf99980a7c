import type { AccessRules, Material } from '@/records/client'
import { drawMaterial, type Design } from '../../client/materials'
import type { Sample } from '../../core'
import { table } from '../table'

declare module '../../core/db' {
  interface MoreRecords {
    /** By brand; one that has never set any lets everybody in. */
    accessRules: Record<number, AccessRules>
    /** `type` 1 is for the members' client, 3 for signing in, 5 for leads. */
    materials: (Material & { type: number; design: Design; down_number: number })[]
  }
}

const designs = table<'qr_type' | 'title' | 'note' | 'ground' | 'accent' | 'look'>(`
  qr_type | title | note | ground | accent | look
  program | 扫码约课 | 随时随地，轻松预约 | #0b6f71 | #15898b |
  program | 遇见瑜伽 | 把时间留给自己 | #7a4a2b | #96613d |
  program | 前台立牌 | 微信扫一扫，马上约课 | #2c5282 | #3b69a3 | wide
  program | 新课上线 | 扫码查看本周课表 | #5f3dc4 | #7450d8 |
  program | 会员专属 | 约课、请假、查卡一步到位 | #9c2f52 | #b5446a | hidden
  program | 清晨唤醒 | 从一张垫子开始新的一天 | #2b7a3f | #3d9152 |
  program | 夜间放松 | 下班后的第一节课 | #33415c | #475a7d | hidden
  douyin | 刷到就约 | 扫码打开小程序 | #23272f | #3d4452 |
`)

export const records: Sample<'accessRules' | 'materials'> = {
  accessRules: () => ({}),
  materials: () =>
    designs.map(({ qr_type, look, ...drawn }, index) => {
      const design = { ...drawn, isWide: look === 'wide' }
      return { id: index + 1, type: 1, qr_type, design, view: look === 'hidden' ? '' : drawMaterial(design), down_number: 0 }
    }),
}
