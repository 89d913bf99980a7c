import type { Brand } from '@/records/brand'
import type { AccountManager } from '@/records/contact'
import type { Paged } from '@/records/common'
import type { Figures } from '@/records/figures'
import type { Slide, SystemInfo, SystemNotice } from '@/records/system'
import type { Venue } from '@/records/venue'
import { entry, named, value } from '../entry'

/** The brand that somebody wants to join. */
export interface BrandCheck {
  app_name: string
  app_address: string
  /** Ties the uploads and the application to this check. */
  sms_temp_uuid: string
  coach_cover: { file_url: string }
}

export const common = {
  StoreUserClientId: entry<null>({ method: 'put', url: 'store_user', route: [named('client_id')] }),
  QrCode: entry({ method: 'get', url: 'qr_code', route: [named('venues_id')] }),
  RefreshQrcode: entry({ method: 'put', url: 'qr_code', route: [named('venues_id')] }),
  Config: entry({ method: 'get', url: 'config' }),
  AppInfo: entry<Brand>({ method: 'get', url: 'app' }),
  PutAppInfo: entry({ method: 'put', url: 'app' }),
  RefreshToken: entry<{ token: string; refresh_token: string }>({
    method: 'post',
    url: 'refresh_token',
    header: { hasAppid: false },
  }),
  VenuesDetail: entry<Venue>({ method: 'get', url: 'venues', route: [value('id')] }),
  SysNoticeList: entry<Paged<SystemNotice>>({ method: 'get', url: 'system_notice' }),
  SysNotice: entry({ method: 'get', url: 'system_notice', route: [value('id')] }),
  Slide: entry<Paged<Slide>>({ method: 'get', url: 'system_slide', header: { hasAppid: false } }),
  System: entry<SystemInfo>({ method: 'get', url: 'system', header: { hasAppid: false } }),
  Logout: entry<null>({ method: 'delete', url: 'logout' }),
  OnlineUpdate: entry({ method: 'get', url: 'version_iteration_record', header: { hasAppid: false } }),
  Operate: entry<Figures>({ method: 'get', url: 'operate', route: [named('venues_id')] }),
  PosterCode: entry({ method: 'post', url: 'poster_code' }),
  Error: entry<null>({ method: 'post', url: 'error_report', header: { hasAppid: false } }),
  RegisteredMsg: entry<{ msg: string }>({ method: 'get', url: 'common/registered_msg', header: { hasAppid: false } }),
  Manager: entry<AccountManager>({ method: 'get', url: 'accountManager' }),
  EmBrandId: entry<BrandCheck>({ method: 'post', url: 'apply/store_validate', header: { hideError: true } }),
  EmRegister: entry<null>({ method: 'post', url: 'apply/store' }),
  VenuesSort: entry({ method: 'put', url: 'venues/photo/sort', version: 2 }),
  CourseSort: entry({ method: 'put', url: 'course/photo', route: [value('id'), value('sort')], version: 2 }),
  EmplyeeSort: entry({ method: 'put', url: 'store_user/photo', route: [value('store_user_id'), value('sort')], version: 2 }),
  PersonSort: entry({ method: 'put', url: 'userInfo/photo/sort', version: 2 }),
}
