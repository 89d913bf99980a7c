import { areaCodeOf } from './utils/phone'

interface Named {
  real_name?: string | null
  nickname?: string | null
}

/** A person's display name: the real name, with the nickname in brackets where both are known. */
export function getUserNames(user: Named | null | undefined, max = 0) {
  if (!user) return '--'
  const { real_name, nickname } = user
  const hasTwoNames = real_name && nickname && real_name !== nickname
  const name = hasTwoNames ? `${real_name}(${nickname})` : nickname || real_name || '---'
  return max > 0 && name.length > max ? `${name.slice(0, max)}...` : name
}

interface Reachable {
  phone: string
  area_code: string
}

/** A number from abroad is shown, and dialled, with its country's code. */
export function phoneOf(person: Reachable | null | undefined) {
  const code = areaCodeOf(person?.area_code)
  return person?.phone && code !== '86' ? `+${code} ${person.phone}` : person?.phone
}

const words = { zh: ['保密', '男', '女'], en: ['woman', 'man', 'woman'] }

/** The word for a sex code; the English ones name the icons. */
export const getSex = (sex: number, lang: keyof typeof words = 'en') => words[lang][sex] ?? sex
