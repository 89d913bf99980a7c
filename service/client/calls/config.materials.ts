import type { Brand } from '@/records/brand'
import { find, flag, type Handlers, Refusal } from '../../core'
import { drawMaterial } from '../materials'

const codeOf = (brand: Brand, entrance: string) =>
  ({ program: brand.program_open_path, douyin: brand.douyin_path, wechat: brand.wechat_open_path })[entrance]

export const config: Handlers<'config'> = {
  MatterList: ({ type, qr_type }, { db }) =>
    db.materials
      .filter((material) => material.type === Number(type) && material.qr_type === qr_type)
      .map(({ id, qr_type, view }) => ({ id, qr_type, view })),

  Matter({ id, is_refresh }, { db, brand, now }) {
    const { design, qr_type } = find(db.materials, id, '物料不存在')
    const code = codeOf(brand, qr_type)
    if (!code) throw new Refusal('该入口还没有二维码')
    return { src: drawMaterial(design, code, flag(is_refresh) ? now.getTime() : 0) }
  },

  Report({ id }, { db }) {
    find(db.materials, id, '物料不存在').down_number++
    return null
  },
}
