import type { Buyer } from '@/records/group-buy'
import type { Member } from '@/records/member'
import { list, oneOf } from '../core'

const BUYERS: Buyer[] = ['member', 'visitor']

export const readBuyers = (value: unknown) => {
  const chosen = list(value).map((buyer) => oneOf(buyer, BUYERS))
  return BUYERS.filter((buyer) => chosen.includes(buyer))
}

export const canBuy = (buyers: Buyer[], { is_membership }: Member) => buyers.includes(is_membership ? 'member' : 'visitor')
