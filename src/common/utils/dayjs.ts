import dayjs from 'dayjs'
import 'dayjs/locale/zh-cn.js'

/** The one place that sets the locale: weeks start on Monday. Import dayjs from here. */
dayjs.locale('zh-cn')
// Shown in place of a time that can't be read, as where the service has sent none.
Object.assign(dayjs.Ls['zh-cn'] ?? {}, { invalidDate: '--' })

export { dayjs }
