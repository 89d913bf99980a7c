import type { CardCombo, CardType, ValidPeriod } from '@/records/card-type'
import type { MemberCardRow } from '@/records/member-card'

const units = { day: '天', month: '月', year: '年' }

export type Validity = ValidPeriod & { unit: string }

/** A card type's validity, which the service keeps as text. */
export function readValidity(text: string | undefined): Validity | undefined {
  try {
    const period = JSON.parse(text ?? '') as ValidPeriod
    return { ...period, unit: units[period.type] }
  } catch {
    return undefined
  }
}

/** A row of the picker: what is chosen, and the card type whose face and figures it shows. */
export type CardChoice =
  | { id: number; kind: 'type'; record: CardType; face: CardType; title: string }
  | { id: number; kind: 'card'; record: MemberCardRow; face: CardType | null; title: string }
  | { id: number; kind: 'combo'; record: CardCombo; face: null; title: string }

export const ofType = (record: CardType): CardChoice => ({
  id: record.id,
  kind: 'type',
  record,
  face: record,
  title: record.name,
})
export const ofCard = (record: MemberCardRow): CardChoice => ({
  id: record.id,
  kind: 'card',
  record,
  face: record.card,
  title: record.number,
})
export const ofCombo = (record: CardCombo): CardChoice => ({
  id: record.id,
  kind: 'combo',
  record,
  face: null,
  title: record.name,
})
