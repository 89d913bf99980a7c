import { isPhone } from './native'

/** Apple's phones leave the payment to the members' own app. */
export const paysElsewhere = () => (/iPhone|iPad/.test(navigator.userAgent) && isPhone() ? 1 : 0)
