import type { Paged } from '@/records/common'
import type { Member } from '@/records/member'
import type { MemberCardRow, PayableCard } from '@/records/member-card'
import type { StaffUser } from '@/records/staff'
import { download, entry, named, value, type Id, type ListParams } from '../entry'

interface Tokens {
  token: string
  refresh_token: string
}

interface SmsLogin extends Tokens {
  /** 0: the phone has no account yet, `msg` says so, and there are no tokens. */
  has_app: 0 | 1
  msg: string
}

interface Phone {
  phone: string
  area_code: string
}

/** What a code is asked for; `scene` "internation" goes abroad. */
export interface CodePurpose {
  type?: number
  is_login?: number
  scene?: string
}

/** `type` widens the members' list to "visitor" or "all". */
export interface PeopleParams extends ListParams {
  venues_id?: Id
  type?: 'user' | 'visitor' | 'all'
}

export const user = {
  Login: entry<Tokens, Phone & { password: string }>({ method: 'post', url: 'login', isOpen: true }),
  SmsLogin: entry<SmsLogin, Phone & { code: string }>({ method: 'post', url: 'sms_login', isOpen: true }),
  SendCode: entry<null, Phone & CodePurpose>({ method: 'post', url: 'send_code', isOpen: true }),
  GetSendCode: entry({ method: 'get', url: 'send_code' }),
  CodePassword: entry<null, { phone: string; code: string; password: string; password2: string }>({
    method: 'put',
    url: 'user_code_password',
    isOpen: true,
  }),
  Detail: entry<StaffUser>({ method: 'get', url: 'userInfo' }),
  AddMember: entry({ method: 'post', url: 'user' }),
  EditInfo: entry<unknown, { id: Id }>({ method: 'put', url: 'user', route: [value('id')] }),
  SubmitFeedback: entry({ method: 'post', url: 'feedback' }),
  MemberList: entry<Paged<Member>, PeopleParams>({ method: 'get', url: 'user' }),
  Delete: entry<unknown, { id: Id }>({ method: 'delete', url: 'user', route: [value('id')] }),
  Info: entry<Member, { id: Id }>({ method: 'get', url: 'user', route: [value('id')] }),
  Export: download({ url: 'userExport' }),
  NewCardList: entry<Paged<PayableCard>, ListParams & { course_id: Id; user_id: Id; card_type?: number | '' }>({
    method: 'get',
    url: 'user_membership_card/support_card',
    route: [value('course_id'), value('user_id')],
  }),
  VipCardList: entry<Paged<MemberCardRow>, ListParams & { venues_id: Id }>({
    method: 'get',
    url: 'user_membership_card',
    route: [named('venues_id')],
  }),
  PutCard: entry({ method: 'post', url: 'user_membership_card' }),
  CardDetail: entry<unknown, { id: Id }>({ method: 'get', url: 'user_membership_card', route: [value('id')] }),
  CardChangeRecord: entry({ method: 'get', url: 'user_membership_card/change_record' }),
  EditCard: entry<unknown, { id: Id }>({ method: 'put', url: 'user_membership_card', route: [value('id')] }),
  DeleteCard: entry<unknown, { id: Id }>({ method: 'delete', url: 'user_membership_card', route: [value('id')] }),
  CardLeave: entry<unknown, { id: Id }>({ method: 'put', url: 'user_membership_card/leave', route: [value('id')] }),
  CancelCardLeave: entry<unknown, { id: Id }>({ method: 'put', url: 'user_membership_card/cancel_leave', route: [value('id')] }),
  OffCardLeave: entry<unknown, { id: Id }>({ method: 'put', url: 'user_membership_card/leave_off', route: [value('id')] }),
  OperationStatus: entry<unknown, { id: Id }>({ method: 'get', url: 'user_membership_card/is_operation', route: [value('id')] }),
  CardOpen: entry<unknown, { id: Id }>({ method: 'put', url: 'user_membership_card/open', route: [value('id')] }),
  CardShift: entry<unknown, { id: Id }>({ method: 'put', url: 'user_membership_card/shift', route: [value('id')] }),
  CardRefund: entry<unknown, { id: Id }>({ method: 'put', url: 'user_membership_card/refund', route: [value('id')] }),
  CardUpgrade: entry<unknown, { id: Id }>({ method: 'put', url: 'user_membership_card/upgrade', route: [value('id')] }),
  CardContinue: entry<unknown, { id: Id }>({ method: 'put', url: 'user_membership_card/continue', route: [value('id')] }),
  CardReissue: entry<unknown, { id: Id }>({ method: 'put', url: 'user_membership_card/reissue', route: [value('id')] }),
  CardLossUnregister: entry<unknown, { id: Id }>({
    method: 'put',
    url: 'user_membership_card/loss_unregister',
    route: [value('id')],
  }),
  CardLoss: entry<unknown, { id: Id }>({ method: 'put', url: 'user_membership_card/loss', route: [value('id')] }),
  CardRelieveStop: entry<unknown, { id: Id }>({ method: 'put', url: 'user_membership_card/relieve_stop', route: [value('id')] }),
  CardStop: entry<unknown, { id: Id }>({ method: 'put', url: 'user_membership_card/stop', route: [value('id')] }),
  CardCancelLeave: entry<unknown, { id: Id }>({ method: 'put', url: 'user_membership_card/cancel_leave', route: [value('id')] }),
  CardRecovery: entry<unknown, { id: Id }>({ method: 'put', url: 'user_membership_card/recover', route: [value('id')] }),
  CardExtendedLeave: entry<unknown, { id: Id }>({
    method: 'put',
    url: 'user_membership_card/extended_leave',
    route: [value('id')],
  }),
  WechatBind: entry({ method: 'post', url: 'wechatBind' }),
  UpAlbum: entry({ method: 'post', url: 'userInfo/photo', version: 2 }),
  AlbumList: entry({ method: 'get', url: 'userInfo/photo', version: 2 }),
  DelAlbum: entry<unknown, { id: Id }>({ method: 'delete', url: 'userInfo/photo', route: [value('id')], version: 2 }),
}
