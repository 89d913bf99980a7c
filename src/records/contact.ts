/** A person of the service who looks after studios. */
export interface AccountManager {
  name?: string
  qrcode_src?: string
  avatar?: string
  phone?: string
}
