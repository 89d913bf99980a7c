import type { FieldRule } from 'vant'

/** A poster has room for so many characters. */
export const atMost = (most: number, name: string): FieldRule[] => [
  { validator: (typed) => [...String(typed ?? '')].length <= most, message: `${name}最多${most}个字符` },
]
