import type { FilterField } from '@/common/composables/useFilter'

/** Filter conditions that several lists share. */
export const birthdayField: FilterField = {
  title: '会员生日',
  type: 'between-time',
  field: 'birthday',
  dateType: 'line',
  clear: true,
}

export const sexField: FilterField = {
  title: '性别',
  type: 'radio',
  field: 'sex',
  list: [
    { label: '保密', value: '0' },
    { label: '男', value: '1' },
    { label: '女', value: '2' },
  ],
}

export const adviserField: FilterField = { title: '会籍顾问', type: 'select', select: 'consultant', field: 'store_user_id' }

export const dateField = (title: string, field: string): FilterField => ({
  title,
  type: 'between-time',
  field,
  typeField: 'dateType',
  list: [
    { label: '自定义', value: 'custom' },
    { label: '今日', value: 'today' },
    { label: '本周', value: 'week' },
    { label: '本月', value: 'month' },
  ],
})
