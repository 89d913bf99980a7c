import dayjs from 'dayjs'
import 'dayjs/locale/zh-cn.js'

/** The one place that sets the locale: weeks start on Monday. Import dayjs from here. */
dayjs.locale('zh-cn')

export { dayjs }
