import type { FilterField } from '@/common/composables/useFilter'

/** The days of a report; there are always some. */
export const reportDays: FilterField = {
  title: '日期筛选',
  type: 'between-time',
  field: 'dateRange',
  typeField: 'dateType',
  clear: false,
  list: [
    { label: '本周', value: 'week' },
    { label: '本月', value: 'month' },
    { label: '近三月', value: 'threeMonth' },
    { label: '自定义', value: 'custom' },
  ],
}
