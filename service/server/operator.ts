import { randomBytes } from 'node:crypto'
import { Hono, type Context as HonoContext } from 'hono'
import { getCookie, setCookie } from 'hono/cookie'
import { dayAt, find, MINUTE, type Params, Refusal, settle, timeText } from '../core'
import { approveBrand, approveJoin, refuseBrand, refuseJoin } from '../staff/applications'
import { book, cancel, signIn } from '../bookings/bookings'
import { cardProblem } from '../cards/cards'
import page from './operator.html?raw'
import { clockOf, openStudio, studioOf, type Memory, type Studio } from './studios'
import { decideWithdrawal } from '../money/wallet'

type Action = (studio: Studio, params: Params, now: Date) => unknown

/** What happens outside the app: a page for people, and the same for journeys as JSON. */
const actions: Record<string, Action> = {
  /** approve: false refuses, with a reason. */
  'brand-requests': (studio, { id, approve, reason }, now) => {
    const request = find(studio.brandRequests, id, '申请不存在')
    if (approve) approveBrand(studio, request, now)
    else refuseBrand(studio, request, String(reason ?? ''), now)
  },

  /** Who is approved here becomes a coach at the brand's first venue; the brand's owner can say more in the app. */
  'join-requests': (studio, { id, approve, reason }, now) => {
    const request = find(studio.db.joinRequests, id, '申请不存在')
    if (!approve) return refuseJoin(studio, request, String(reason ?? ''), now)
    const { db } = studio
    const venue = db.venues.find(({ appid }) => appid === request.appid)
    const role = db.roles.find(({ appid, role_name }) => appid === request.appid && role_name === '教练')
    const employee = venue && role ? [{ venues_id: venue.id, role_id: role.id, state: 1 as const, part_time: 0 as const }] : []
    approveJoin(studio, request, { is_group: 1, is_private: 0, employee }, now)
  },

  /** Books as the members' own app does, with the first card that can pay. */
  'member-book': ({ db }, { phone, class_schedule_id }, now) => {
    const member = db.members.find((other) => phone && other.phone === String(phone).trim())
    if (!member) throw new Refusal('没有这个手机号的会员')
    const lesson = find(db.classSchedules, class_schedule_id, '课程安排不存在')
    const day = lesson.start_time.slice(0, 10)
    const card = db.memberCards.find((own) => own.user_id === member.id && !cardProblem(db, own, lesson.course_id, 1, day))
    const wish = { user_id: member.id, user_membership_card_id: card?.id ?? 0, subscribe_number: 1, remark: '' }
    book(db, lesson, { ...wish, is_queue: false, force: false }, { channel: 'USER', name: member.real_name, staff: 0 }, now)
  },

  'member-cancel': ({ db }, { id }, now) => {
    cancel(db, find(db.bookings, id, '预约不存在'), { channel: 'USER', name: '', staff: 0 }, now)
  },

  /** With `scan` by the code at the venue's door. */
  'member-sign': ({ db }, { id, scan }, now) => {
    const by = { channel: 'USER', name: '', staff: 0, withCode: Boolean(scan) } as const
    signIn(db, find(db.bookings, id, '预约不存在'), by, now)
  },

  payments: (studio, { id }) => {
    const payment = find(studio.payments, id, '支付单不存在')
    if (payment.status) throw new Refusal('该支付单已完成')
    payment.status = 1
    payment.complete()
  },

  /** approve: false returns the money. */
  withdrawals: ({ db }, { id, approve }, now) => decideWithdrawal(db, id, Boolean(approve), now),

  /** With `login` nobody stays logged in; without it the next call has to renew its token. */
  expire: ({ logins }, { login }, now) => {
    logins[login ? 'endedUntil' : 'expiredUntil'] = now.getTime()
  },

  /** Lets time pass: what falls due meanwhile is settled with the next call. */
  clock: (studio, { minutes }) => {
    studio.ahead += (Number(minutes) || 0) * MINUTE
  },

  /** An empty announcement opens the service again. */
  maintenance: (studio, { msg }) => {
    studio.maintenance = String(msg ?? '')
  },

  /** Delays or drops the replies to the next calls whose "POST /store/v1/…" holds `match`. */
  fault: (studio, { match, delay, drop, times }) => {
    studio.faults.push({ match: String(match ?? ''), delay: Number(delay) || 0, drop: Boolean(drop), times: Number(times) || 1 })
  },
}

/** What members find in the app of their own: who they are, the classes until tomorrow night, and what they have booked. */
function memberSide({ db }: Studio, now: Date) {
  const [from, until] = [timeText(now), timeText(dayAt(now, 2))]
  const coming = db.classSchedules.filter(({ start_time }) => start_time > from && start_time < until)
  const names = new Map(
    coming.map(({ id, start_time, venues_id, course_id }) => {
      const [venue, course] = [
        db.venues.find((other) => other.id === venues_id),
        db.courses.find((other) => other.id === course_id),
      ]
      return [id, `${start_time.slice(5, 16)} ${venue?.name} ${course?.name}`]
    }),
  )
  return {
    members: db.members.filter(({ phone }) => phone).map(({ phone, real_name }) => ({ value: phone, text: real_name })),
    lessons: [...names].map(([value, text]) => ({ value, text })),
    bookings: db.bookings
      .filter(({ status, class_schedule_id }) => status === 0 && names.has(class_schedule_id))
      .map(({ id, user_id, class_schedule_id }) => {
        const member = db.members.find((other) => other.id === user_id)
        return { value: id, text: `${member?.real_name} · ${names.get(class_schedule_id)}` }
      }),
  }
}

const summary = (studio: Studio, now = clockOf(studio)) => ({
  studio: studio.name,
  now,
  ...memberSide(studio, now),
  maintenance: studio.maintenance,
  sms: [
    ...studio.sms,
    ...studio.db.sentMessages.flatMap(({ content, create_time: time, ...sms }) => (content ? [{ ...sms, content, time }] : [])),
  ],
  brandRequests: studio.brandRequests.map(({ password: _, ...request }) => request),
  joinRequests: studio.db.joinRequests,
  withdrawals: studio.db.moneyRecords.filter(({ order }) => order),
  payments: studio.payments.map(({ complete: _, ...payment }) => payment),
  faults: studio.faults.filter(({ times }) => times > 0),
})

export function operator(memory: Memory) {
  const app = new Hono()
  const studioFor = (c: HonoContext) => studioOf(memory, getCookie(c, 'studio'))

  app.get('/', (c) => c.html(page))
  app.get('/state', (c) => c.json(summary(studioFor(c))))

  /** A studio for this browser alone; `at` "09:30" sets its clock to that time of today. */
  app.post('/studio', async (c) => {
    const { at } = await bodyOf(c)
    const now = new Date()
    const [hours, minutes] = String(at ?? '')
      .split(':')
      .map(Number)
    if (at) now.setHours(hours ?? 0, minutes ?? 0, 0, 0)
    const studio = openStudio(memory, randomBytes(6).toString('hex'), now)
    setCookie(c, 'studio', studio.name, { path: '/', httpOnly: true, sameSite: 'Lax' })
    return c.json({ studio: studio.name, now })
  })

  app.post('/:action', async (c) => {
    const studio = studioFor(c)
    try {
      const action = actions[c.req.param('action')]
      if (!action) throw new Refusal('没有这个操作', 404)
      const now = clockOf(studio)
      settle(studio.db, now)
      action(studio, await bodyOf(c), now)
      return c.json(summary(studio))
    } catch (error) {
      if (error instanceof Refusal) return c.json({ msg: error.message }, 400)
      throw error
    }
  })
  return app
}

const bodyOf = async (c: HonoContext): Promise<Params> => {
  const text = await c.req.text()
  return text ? (JSON.parse(text) as Params) : {}
}
