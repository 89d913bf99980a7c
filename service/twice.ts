import dayjs from 'dayjs'

const MINUTES = 10

/** Whether a record has just been added with the same content: then it is the same one, sent again after a lost reply. */
export function isSentAgain<Item extends { create_time: string }>(list: Item[], fields: Partial<Item>, now: Date) {
  const recent = dayjs(now).subtract(MINUTES, 'minute')
  const contentOf = (item: Partial<Item>) => JSON.stringify(Object.keys(fields).map((key) => item[key as keyof Item]))
  return list.some((other) => dayjs(other.create_time).isAfter(recent) && contentOf(other) === contentOf(fields))
}
