import dayjs from 'dayjs'

const SECONDS = 5

/**
 * The record that has just been added with the same content: browsers repeat a request that got no reply by themselves. Only
 * what still stands counts.
 */
export function sentBefore<Item extends { create_time: string }>(list: Item[], fields: Partial<Item>, now: Date) {
  const recent = dayjs(now).subtract(SECONDS, 'second')
  const contentOf = (item: Partial<Item>) => JSON.stringify(Object.keys(fields).map((key) => item[key as keyof Item]))
  return list.find((other) => dayjs(other.create_time).isAfter(recent) && contentOf(other) === contentOf(fields))
}

export const isSentAgain = <Item extends { create_time: string }>(...sent: Parameters<typeof sentBefore<Item>>) =>
  !!sentBefore(...sent)
