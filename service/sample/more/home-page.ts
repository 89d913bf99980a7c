import { VIDEO } from '@/records/banner'
import type { HomeBlocks, LinkedPicture } from '@/records/home-page'
import { linkTargets } from '../../client/home-page'
import { type Db, nextId, type Sample, timeText } from '../../core'
import { DELETED_ID } from '../people'

declare module '../../core/db' {
  interface MoreRecords {
    /** The blocks of the members' home page that were set, by venue. */
    homeBlocks: Record<number, Partial<HomeBlocks>>
  }
}

const picture = (name: string, weigh: number, link?: string): LinkedPicture => ({
  src: `pictures/${name}.jpg`,
  weigh,
  is_param: false,
  type: 'image',
  ...linkTargets.find((target) => target.name === link),
})

export const records: Sample<'homeBlocks'> = {
  /** The first venue has chosen what it shows, some of which has been deleted since; the others have never set anything. */
  homeBlocks({ notices, goods, staff, termClasses, courses }) {
    const chosenIds = <Item extends { id: number; venues_id: number }>(items: Item[], isChosen: (item: Item) => boolean) =>
      items.flatMap((item) => (item.venues_id === 1 && isChosen(item) ? item.id : []))
    const longNamedGoods = goods.find(({ name }) => name.length > 40)
    const [sale = null] = chosenIds(goods, ({ name }) => name.startsWith('姐妹同行'))
    const entry = { order: 0, mask_rgba: '', hidden: 0 } as const
    return {
      1: {
        course_display: [
          { ...entry, type_name: 'group', name: '团课' },
          { ...entry, type_name: 'fine', name: '精品小班课', order: 1, mask_rgba: '86, 0, 79, 0.8' },
          { ...entry, type_name: 'private', name: '私教课', order: 2 },
          { ...entry, type_name: 'mclass', name: '班课', order: 3 },
        ],
        notice: {
          view: {
            type: 'custom',
            limit: 3,
            view_ids: [DELETED_ID, ...chosenIds(notices, ({ title }) => /春节|消防/.test(title))],
          },
          window: { switch: 0, content: { type: 'custom', view_ids: DELETED_ID }, is_time: 0, between_time: [] },
          frequency: 1,
        },
        seckill: { type: 'custom', view_type: 0, view_ids: sale, view_image: '' },
        custom_images: [
          picture('course-5', 1, '课程表'),
          {
            ...picture('course-9', 10, '商品详情'),
            ...(longNamedGoods && { data: { id: longNamedGoods.id, name: longNamedGoods.name } }),
          },
          { ...picture('course-3', 5, '商品详情'), data: { id: DELETED_ID, name: '周年庆十次卡' } },
        ],
        gold_coach: {
          type: 'custom',
          limit: 4,
          view_ids: [...staff.flatMap(({ id, appid, is_gold }) => (appid === 1001 && is_gold ? id : [])), DELETED_ID],
        },
        mclass: {
          type: 'custom',
          limit: 4,
          view_type: 0,
          view_ids: [...chosenIds(termClasses, ({ name }) => /小班|青少年/.test(name)).slice(0, 3), DELETED_ID],
        },
        course: {
          type: 'custom',
          limit: 4,
          view_type: 0,
          view_ids: [DELETED_ID, ...chosenIds(courses, ({ name }) => /流瑜伽|空中瑜伽|一对一/.test(name))],
        },
      },
    }
  },
}

/** The first venue's home page begins with a short film. */
export function extend({ banners }: Db, now: Date) {
  banners.push({
    id: nextId(banners),
    appid: 1001,
    venues_id: 1,
    src: 'pictures/venue-tour.webm',
    weigh: 999,
    type: VIDEO,
    video_cover: 'pictures/venue-tour.jpg',
    create_time: timeText(now),
  })
}
