import { toast } from '@/shell/feedback'
import { followLink } from './native'
import { permissionNotice } from './permission'

/** Empty numbers, and whatever in them isn't dialled, are left out. */
const dialled = (numbers: (string | null | undefined)[]) =>
  numbers.map((number) => number?.replace(/[^\d+*#]/g, '').replace(/#/g, '%23') ?? '').filter(Boolean)

/** Opens the dialler with the number. True once it has opened. */
export async function callPhon(phone: string | null | undefined) {
  const [number] = dialled([phone])
  if (!number) return unbound()
  if (!(await permissionNotice('call'))) return false
  followLink(`tel:${number}`)
  return true
}

/** Prepares one message to all the numbers, for the user to send. True once it has been handed over. */
export async function sendSMS(phones: (string | null | undefined)[], body = '') {
  const numbers = dialled(phones)
  if (!numbers.length) return unbound()
  const text = body && `body=${encodeURIComponent(body)}`
  const isApple = /iPhone|iPad|Macintosh/.test(navigator.userAgent)
  if (isApple && (text || numbers.length > 1)) followLink(`sms:/open?addresses=${numbers.join(',')}&${text}`)
  else followLink(`sms:${numbers.join(',')}${text && '?'}${text}`)
  return true
}

function unbound() {
  void toast('未绑定手机号码')
  return false
}
