import { effectScope, nextTick, ref } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useFilter, type FilterField, type FilterValue, type Period } from './useFilter'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const open = (items: Parameters<typeof useFilter>[0], reload = vi.fn()) => {
  const filter = effectScope().run(() => useFilter(items))
  if (!filter) throw new Error('no scope')
  filter.onChange(reload)
  return { filter, reload }
}

const dates: FilterField = {
  type: 'between-time',
  title: '加入日期',
  field: 'days',
  typeField: 'period',
  list: [
    { label: '自定义', value: 'custom' },
    { label: '本周', value: 'week' },
  ],
}

test.each<[string, Period, string, string]>([
  ['2024-03-31', 'oneMonth', '2024-02-29', '2024-03-31'],
  ['2024-05-31', 'threeMonth', '2024-02-29', '2024-05-31'],
  ['2024-03-03', 'week', '2024-02-26', '2024-03-03'],
  ['2024-02-27', 'month', '2024-02-01', '2024-02-29'],
  ['2024-03-01', 'yesterday', '2024-02-29', '2024-02-29'],
  ['2024-03-01', 'all', '2024-02-10', '2024-03-01'],
])('on %s, "%s" spans %s to %s', (day, period, first, last) => {
  vi.setSystemTime(`${day} 12:00`)
  const { filter } = open([{ ...dates, currentType: period, allTime: { startDate: '2024-02-10' } }])
  expect(filter.searchForm).toEqual({ days: [first, last], period })
})

test('a burst of changes reloads once, and choosing "custom" alone does not', () => {
  vi.setSystemTime('2024-03-03 12:00')
  const { filter, reload } = open([dates, { type: 'radio', title: '性别', field: 'sex', list: [{ label: '男', value: 1 }] }])
  vi.advanceTimersByTime(100)
  expect(reload).not.toHaveBeenCalled()

  filter.setDayType('days', 'week')
  filter.choose('sex', 1)
  vi.advanceTimersByTime(100)
  expect(reload).toHaveBeenCalledOnce()
  expect(filter.currentPeriod('days')?.label).toBe('本周')

  filter.setDayType('days', 'custom')
  vi.advanceTimersByTime(100)
  expect(reload).toHaveBeenCalledOnce()
  expect(filter.searchForm).toEqual({ days: ['2024-02-26', '2024-03-03'], period: 'custom', sex: 1 })

  filter.reset()
  expect(filter.searchForm).toEqual({ days: [], period: 'custom', sex: '' })
})

test('options that arrive late fill what waited for them and keep what was chosen', async () => {
  const items = ref<FilterField[]>([
    { type: 'radio', title: '统计方式', field: 'way', showRadioAll: true, list: [] },
    { type: 'star', title: '评分', field: 'star' },
  ])
  const { filter, reload } = open(items)
  filter.choose('star', 4)
  vi.advanceTimersByTime(100)
  items.value[0] = {
    type: 'radio',
    title: '统计方式',
    field: 'way',
    showRadioAll: true,
    list: [
      { label: '次数', value: 0 },
      { label: '金额', value: 1 },
    ],
  }
  await nextTick()
  expect(filter.searchForm).toEqual({ way: 1, star: 4 })
  vi.advanceTimersByTime(100)
  expect(reload).toHaveBeenCalledTimes(2)

  items.value = [dates]
  filter.reset()
  expect(filter.searchForm).toEqual({ days: [], period: 'custom' })
})

test('at midnight "today" moves on with the list, and days picked by hand stay', () => {
  vi.setSystemTime('2024-02-29 23:59:30')
  const { filter, reload } = open([
    { ...dates, currentType: 'today' as const },
    { ...dates, field: 'visited', typeField: 'visit' },
  ])
  filter.choose('visited', ['2024-02-29', '2024-02-29'])
  vi.advanceTimersByTime(100)
  vi.advanceTimersByTime(60_100)
  expect(filter.searchForm).toMatchObject({ days: ['2024-03-01', '2024-03-01'], visited: ['2024-02-29', '2024-02-29'] })
  expect(reload).toHaveBeenCalledTimes(2)
})

test('each choice is a condition on its column, in the form that its kind has', () => {
  const chosen: [FilterField, FilterValue][] = [
    [{ ...dates, column: 'create_time' }, ['2024-02-26', '2024-03-03']],
    [{ ...dates, field: 'noDays', typeField: undefined }, []],
    [
      { type: 'select', title: '教练', field: 'store_user_id', select: 'consultant' },
      { id: 7, name: '林晓' },
    ],
    [{ type: 'between-time', title: '生日', field: 'birthday', dateType: 'line' }, '-05-12'],
    [{ type: 'radio', title: '状态', field: 'status', list: [] }, 0],
    [{ type: 'radio', title: '类型', field: 'all', list: [] }, ''],
    [{ type: 'switch', title: '仅看欠费', field: 'off' }, false],
    [{ type: 'radio', title: '排序', field: 'order', column: false, list: [] }, 'id asc'],
  ]
  const { filter } = open(chosen.map(([field]) => field))
  for (const [{ field }, value] of chosen) filter.searchForm[field] = value
  expect(filter.conditions()).toEqual([
    { field: 'create_time', type: 'between-time', key: ['2024-02-26', '2024-03-03'] },
    { field: 'store_user_id', key: 7 },
    { field: 'birthday', type: 'like', key: '-05-12' },
    { field: 'status', key: 0 },
  ])
  expect(filter.params()).toEqual({
    start_time: '2024-02-26',
    end_time: '2024-03-03',
    store_user_id: 7,
    birthday: '-05-12',
    status: 0,
  })
})

test.each<[string, FilterField, boolean]>([
  ['a period that can be left out', { ...dates, currentType: 'week' }, true],
  ['a period that is always set', { ...dates, currentType: 'week', clear: false }, false],
  ['nothing chosen', dates, false],
])('the filter is on with %s: %s', (_, field, isOn) => {
  expect(open([field]).filter.isOn.value).toBe(isOn)
})
