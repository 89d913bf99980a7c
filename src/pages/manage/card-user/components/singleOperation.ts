import type { Id } from '@/common/request/entry'
import type { Reply } from '@/common/request/http'
import { CARD_EDITED, CARD_OPERATIONS } from '@/records/member-card'
import { tell } from '@/shell/feedback'
import { useUserStore } from '@/store/modules/user'
import { newestChange } from './newestChange'

/** What the pages of a card do to it. */
export const cardActions = {
  ...CARD_OPERATIONS,
  edit: { code: CARD_EDITED, name: '修改', access: 's_user_vipcard_edit' },
} as const

export type CardAction = keyof typeof cardActions

/**
 * Sends an operation on a card once. When its reply is lost it may stand all the same, and is refused when it comes again:
 * the card's history tells, at once or before the next try.
 */
export function singleOperation(id: Id, kind: CardAction) {
  const { code, name } = cardActions[kind]
  const user = useUserStore()
  const done: Reply = { status: 200, msg: `${name}成功`, data: null }
  const newest = () => newestChange(id, code, { hideError: true })
  /** The newest entry before a try of which nothing is known. */
  let unanswered: { entry?: number } | undefined

  async function entryOf({ entry }: { entry?: number }) {
    const change = await newest()
    unanswered = undefined
    // A colleague may have done the same to the card meanwhile.
    return change?.id !== entry && change?.store_user_id === user.userInfo.storeInfo?.id ? change : undefined
  }

  return async (send: () => Promise<Reply>): Promise<Reply> => {
    const earlier = unanswered && (await entryOf(unanswered))
    if (earlier) {
      await tell(`上次提交已${done.msg}，本次没有重复提交`, earlier.detail)
      return done
    }
    const attempt = { entry: (await newest())?.id }
    unanswered = attempt
    try {
      const reply = await send()
      unanswered = undefined
      return reply
    } catch (error) {
      if (await entryOf(attempt).catch(() => undefined)) return done
      throw error
    }
  }
}
