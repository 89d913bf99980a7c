import type { FilterField } from '@/common/composables/useFilter'

/** The days of a report; there are always some. */
export const reportDays = (field = 'dateRange', title = '日期筛选'): FilterField => ({
  title,
  type: 'between-time',
  field,
  typeField: 'dateType',
  clear: false,
  list: [
    { label: '本周', value: 'week' },
    { label: '本月', value: 'month' },
    { label: '近三月', value: 'threeMonth' },
    { label: '自定义', value: 'custom' },
  ],
})
