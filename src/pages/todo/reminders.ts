import BalanceIcon from '~icons/solar/wallet-money-bold'
import BirthdayIcon from '~icons/solar/confetti-minimalistic-bold'
import CardIcon from '~icons/solar/card-bold'
import ClassIcon from '~icons/solar/history-bold'
import JoinedIcon from '~icons/solar/medal-star-bold'
import LeaveIcon from '~icons/solar/calendar-minimalistic-bold'
import OpenIcon from '~icons/solar/card-send-bold'
import type { TodoEntry } from '@/common/components/todo-item/todo-item.vue'

interface ReminderList extends TodoEntry {
  access: string
}

/** What needs attention at the venue. */
export const reminderLists: ReminderList[] = [
  {
    name: '会员卡有效期',
    path: 'pages/todo/userCardValidity',
    access: 's_user_card_validity',
    icon: CardIcon,
    bgcolor: '#1DBBBE',
  },
  { name: '会员生日', path: 'pages/todo/userBirthday', access: 's_user_birthday', icon: BirthdayIcon, bgcolor: '#FD7666' },
  {
    name: '会员卡余额',
    path: 'pages/todo/userCardBalance',
    access: 's_user_card_balance',
    icon: BalanceIcon,
    bgcolor: '#FEA931',
  },
  { name: '多天未上课', path: 'pages/todo/userNotClass', access: 's_user_notclass', icon: ClassIcon, bgcolor: '#6096F8' },
  { name: '入会纪念日', path: 'pages/todo/userSouvenir', access: 's_user_souvenir', icon: JoinedIcon, bgcolor: '#f0709c' },
  { name: '开卡提醒', path: 'pages/todo/userCardOpen', access: 's_user_card_open', icon: OpenIcon, bgcolor: '#1DBBBE' },
  {
    name: '请假到期提醒',
    path: 'pages/todo/userCardLeaveExpire',
    access: 's_user_card_leave_expire',
    icon: LeaveIcon,
    bgcolor: '#FD7666',
  },
]
