import type { FilterField } from '@/common/composables/useFilter'

/** The days of a report: they can be changed, but not left out. */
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
