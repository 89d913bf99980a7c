import dayjs from 'dayjs'
import type { Handlers } from '../handlers'

export const help: Handlers<'help'> = {
  /** Whoever has worked here for a week knows their way. */
  GuideInit: (_, { staff, now }) => ({ study: dayjs(now).diff(staff.create_time.replaceAll('-', '/'), 'day') > 7 ? 1 : 0 }),
}
