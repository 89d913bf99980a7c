import type { Paged } from '@/records/common'
import type { Member } from '@/records/member'
import type { MemberCardRow, PayableCard } from '@/records/member-card'
import type { StaffUser } from '@/records/staff'
import { entry, named, value } from '../entry'

interface Tokens {
  token: string
  refresh_token: string
}

interface SmsLogin extends Tokens {
  /** 0: the phone has no account yet, `msg` says so, and there are no tokens. */
  has_app: 0 | 1
  msg: string
}

export const user = {
  Login: entry<Tokens>({ method: 'post', url: 'login' }),
  SmsLogin: entry<SmsLogin>({ method: 'post', url: 'sms_login' }),
  SendCode: entry<null>({ method: 'post', url: 'send_code' }),
  GetSendCode: entry({ method: 'get', url: 'send_code' }),
  CodePassword: entry<null>({ method: 'put', url: 'user_code_password' }),
  Detail: entry<StaffUser>({ method: 'get', url: 'userInfo' }),
  AddMember: entry({ method: 'post', url: 'user' }),
  EditInfo: entry({ method: 'put', url: 'user', route: [value('id')] }),
  SubmitFeedback: entry({ method: 'post', url: 'feedback' }),
  MemberList: entry<Paged<Member>>({ method: 'get', url: 'user' }),
  Delete: entry({ method: 'delete', url: 'user', route: [value('id')] }),
  Info: entry<Member>({ method: 'get', url: 'user', route: [value('id')] }),
  Export: entry({ method: 'download', url: 'userExport' }),
  NewCardList: entry<Paged<PayableCard>>({
    method: 'get',
    url: 'user_membership_card/support_card',
    route: [value('course_id'), value('user_id')],
  }),
  VipCardList: entry<Paged<MemberCardRow>>({ method: 'get', url: 'user_membership_card', route: [named('venues_id')] }),
  PutCard: entry({ method: 'post', url: 'user_membership_card' }),
  CardDetail: entry({ method: 'get', url: 'user_membership_card', route: [value('id')] }),
  CardChangeRecord: entry({ method: 'get', url: 'user_membership_card/change_record' }),
  EditCard: entry({ method: 'put', url: 'user_membership_card', route: [value('id')] }),
  DeleteCard: entry({ method: 'delete', url: 'user_membership_card', route: [value('id')] }),
  CardLeave: entry({ method: 'put', url: 'user_membership_card/leave', route: [value('id')] }),
  CancelCardLeave: entry({ method: 'put', url: 'user_membership_card/cancel_leave', route: [value('id')] }),
  OffCardLeave: entry({ method: 'put', url: 'user_membership_card/leave_off', route: [value('id')] }),
  OperationStatus: entry({ method: 'get', url: 'user_membership_card/is_operation', route: [value('id')] }),
  CardOpen: entry({ method: 'put', url: 'user_membership_card/open', route: [value('id')] }),
  CardShift: entry({ method: 'put', url: 'user_membership_card/shift', route: [value('id')] }),
  CardRefund: entry({ method: 'put', url: 'user_membership_card/refund', route: [value('id')] }),
  CardUpgrade: entry({ method: 'put', url: 'user_membership_card/upgrade', route: [value('id')] }),
  CardContinue: entry({ method: 'put', url: 'user_membership_card/continue', route: [value('id')] }),
  CardReissue: entry({ method: 'put', url: 'user_membership_card/reissue', route: [value('id')] }),
  CardLossUnregister: entry({ method: 'put', url: 'user_membership_card/loss_unregister', route: [value('id')] }),
  CardLoss: entry({ method: 'put', url: 'user_membership_card/loss', route: [value('id')] }),
  CardRelieveStop: entry({ method: 'put', url: 'user_membership_card/relieve_stop', route: [value('id')] }),
  CardStop: entry({ method: 'put', url: 'user_membership_card/stop', route: [value('id')] }),
  CardCancelLeave: entry({ method: 'put', url: 'user_membership_card/cancel_leave', route: [value('id')] }),
  CardRecovery: entry({ method: 'put', url: 'user_membership_card/recover', route: [value('id')] }),
  CardExtendedLeave: entry({ method: 'put', url: 'user_membership_card/extended_leave', route: [value('id')] }),
  WechatBind: entry({ method: 'post', url: 'wechatBind' }),
  UpAlbum: entry({ method: 'post', url: 'userInfo/photo', version: 2 }),
  AlbumList: entry({ method: 'get', url: 'userInfo/photo', version: 2 }),
  DelAlbum: entry({ method: 'delete', url: 'userInfo/photo', route: [value('id')], version: 2 }),
}
