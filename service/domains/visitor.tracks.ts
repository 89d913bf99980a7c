import dayjs from 'dayjs'
import { FOLLOW_UP_REASONS, FOLLOW_UP_WAYS } from '@/records/follow-up'
import { nextId, Refusal } from '../db'
import type { Context, Handlers } from '../handlers'
import { page } from '../lists'
import { id, oneOf, text, time } from '../params'
import { recordOf } from '../rights'
import { byId, staffBrief } from '../rows'
import { timeText } from '../sample/dates'

const personOf = (context: Context, key: unknown) => recordOf(context, context.db.members, key, '请选择回访的会员')
const codes = (list: readonly { value: number }[]) => list.map(({ value }) => value)

/** Within this time the same words by the same person are the same talk, sent again. */
const TWICE_MINUTES = 10

export const visitor: Handlers<'visitor'> = {
  Info: (params, context) => personOf(context, params.id),

  TrackList({ user_id, ...params }, context) {
    context.demand('s_user_track_list', 's_visitor_track_list')
    const { db } = context
    const person = personOf(context, user_id)
    const talks = db.followUps.filter((talk) => talk.user_id === person.id)
    return page(talks, params, {
      show: (talk) => ({ ...talk, user: person, store_user: staffBrief(db, talk.store_user_id, person.venues_id) }),
    })
  },

  AddTrack(params, context) {
    context.demand('s_user_track_add', 's_visitor_track_add')
    const { db, now, staff } = context
    const person = personOf(context, params.user_id)
    const follower = id(params.store_user_id)
    if (follower && byId(db.staff, follower)?.appid !== staff.appid) throw new Refusal('跟进人不存在')
    const talk = {
      user_id: person.id,
      store_user_id: follower,
      track_type: oneOf(params.track_type, codes(FOLLOW_UP_WAYS), '请选择跟进方式'),
      track_act: oneOf(params.track_act, codes(FOLLOW_UP_REASONS), '请选择跟进行为'),
      content: text(params.content, '请输入回访内容', { max: 300 }),
      next_time: Number(params.next_time) === 0 ? 0 : dayjs(time(params.next_time, '下次回访时间不正确')).unix(),
    }
    const isSame = (other: object) => Object.entries(talk).every(([key, value]) => other[key as keyof typeof other] === value)
    const recent = dayjs(now).subtract(TWICE_MINUTES, 'minute')
    const isKnown = db.followUps.some((other) => isSame(other) && dayjs(other.create_time).isAfter(recent))
    if (!isKnown)
      db.followUps.unshift({
        id: nextId(db.followUps),
        ...talk,
        create_time: timeText(now),
        update_time: timeText(now),
      })
    return context.reply('添加成功', null)
  },
}
