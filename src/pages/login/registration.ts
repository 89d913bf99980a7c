import { reactive } from 'vue'
import { request } from '@/common/request/http'
import type { Sex } from '@/records/common'

/** A phone number that the code login has proven; its code is still good for the application. */
export interface VerifiedPhone {
  phone: string
  code: string
  areaCode: string
}

/** What the service takes as a whole, whichever fields a road fills. */
export const newRegistration = (verified?: VerifiedPhone) =>
  reactive({
    phone: verified?.phone ?? '',
    code: verified?.code ?? '',
    area_code: verified?.areaCode ?? '86',
    is_login: verified ? 1 : 0,
    type: undefined as number | undefined,
    password: '',
    enterprise_name: '',
    brand_name: '',
    protocol: false,
    source: 'app',
    principal: '',
    aid: '',
    venues_address: '',
    industry: '' as number | '',
    invite_code: '',
  })
export type Registration = ReturnType<typeof newRegistration>

/** The owner's two calls. */
export const send = <Data>(call: 'validate_code' | 'apply', form: Registration) =>
  request<Data>({ method: 'post', path: `/store/v1//${call}`, data: form, header: { hasAppid: false } })

/** What somebody who joins a brand tells about themselves. */
export interface StaffDetails {
  real_name: string
  avatar: string
  sex: Sex
  birthday: string
  cover: string
}
