import dayjs from 'dayjs'
import 'dayjs/locale/zh-cn.js'

/** The one place that sets the locale: weeks start on Monday. Import dayjs from here. */
dayjs.locale('zh-cn')
// What a time reads that the service hasn't sent as one.
Object.assign(dayjs.Ls['zh-cn'] ?? {}, { invalidDate: '--' })

export { dayjs }
