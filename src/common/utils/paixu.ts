import type { Contact } from '@/platform/contacts'

export interface ContactGroup {
  letter: string
  contacts: Contact[]
}

/** Groups people by the Latin initial of their names, in order; names without one come first, under "#". */
export async function paixu(contacts: Contact[]): Promise<ContactGroup[]> {
  const { pinyin } = await import('pinyin-pro')
  const groups = new Map<string, Contact[]>()
  for (const contact of [...contacts].sort((one, other) => one.name.localeCompare(other.name, 'zh'))) {
    const [initial = ''] = pinyin(contact.name, { pattern: 'first', toneType: 'none', surname: 'head', type: 'array' })
    const letter = /^[a-z]$/i.test(initial) ? initial.toUpperCase() : '#'
    groups.set(letter, [...(groups.get(letter) ?? []), contact])
  }
  return [...groups]
    .map(([letter, members]) => ({ letter, contacts: members }))
    .sort((one, other) => (one.letter < other.letter ? -1 : 1))
}
