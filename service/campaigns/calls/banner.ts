import type { Banner } from '@/records/banner'
import { given, type Handlers, isSentAgain, list, nextId, page, type Params, record, text, timeText, whole } from '../../core'
import { bannerOf, bannerRow, bannersAt, isManaged, managedBanner } from '../banners'

const fieldsOf = (params: Params) =>
  given(params, {
    src: (value) => text(value, '请上传图片'),
    weigh: (value) => whole(value),
    video_cover: (value) => text(value),
  })

export const banner: Handlers<'banner'> = {
  List: ({ venues_id: _, ...params }, context) => page(bannersAt(context), params, { show: (item) => bannerRow(context, item) }),

  Info: ({ id }, context) => bannerRow(context, bannerOf(context, id)),

  /** A new picture comes first among the pictures. */
  Add(params, context) {
    context.demand('s_slide_add')
    const { db, brand, venue, now, reply } = context
    const isVideo = Number(params.type) === 1
    const weigh = 1 + Math.max(0, ...bannersAt(context).flatMap((item) => (item.type ? [] : item.weigh)))
    const place = { appid: brand.id, venues_id: venue?.id ?? -1 }
    const fields = { src: text(params.src, '请上传图片'), ...(isVideo && { type: 1 as const }) }
    if (!isSentAgain(db.banners, { ...place, ...fields }, now))
      db.banners.push({
        id: nextId(db.banners),
        ...place,
        weigh,
        ...fieldsOf(params),
        ...fields,
        create_time: timeText(now),
      })
    return reply('添加成功', null)
  },

  Edit(params, context) {
    context.demand('s_slide_edit')
    Object.assign(managedBanner(context, params.id), fieldsOf(params))
    return context.reply('更新成功', null)
  },

  Delete({ id }, context) {
    context.demand('s_slide_delete')
    const { db, reply } = context
    db.banners.splice(db.banners.indexOf(managedBanner(context, id)), 1)
    return reply('删除成功', null)
  },
}

export const venues: Handlers<'venues'> = {
  /** The pictures come in their new order, with the numbers that they had before. */
  Slide(params, context) {
    context.demand('s_slide_edit')
    const order = list(params.list).map((item) => bannerOf(context, record(item).id))
    const isPicture = (item: Banner) => !item.type && isManaged(context, item)
    order.filter(isPicture).forEach((item, index, { length }) => (item.weigh = length - index))
    return context.reply('操作成功', null)
  },
}
