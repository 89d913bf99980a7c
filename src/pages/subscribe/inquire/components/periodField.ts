import type { FilterField } from '@/common/composables/useFilter'

/** When a lead came, or was talked with. */
export const periodField: FilterField = {
  title: '日期筛选',
  type: 'between-time',
  field: 'dateRange',
  typeField: 'dateType',
  list: [
    { label: '自定义', value: 'custom' },
    { label: '本周', value: 'week' },
    { label: '本月', value: 'month' },
    { label: '近三月', value: 'threeMonth' },
  ],
}
