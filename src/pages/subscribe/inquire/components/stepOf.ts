import { FIRST_LEVEL, FIRST_STATUS, type Lead, type LeadStep } from '@/records/lead'

/** What both steps of a lead send, as the lead stands. */
export const stepOf = ({ id, store_user_id, has_card, card_money, card_time, update_time, ...lead }: Lead): LeadStep => ({
  id,
  store_user_id,
  has_card,
  card_money,
  card_time,
  update_time,
  scene: 'card',
  level: lead.level || FIRST_LEVEL,
  status: lead.status || FIRST_STATUS,
})
