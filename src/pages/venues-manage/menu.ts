import Buildings2Icon from '~icons/solar/buildings-2-bold-duotone'
import CardIcon from '~icons/solar/card-bold-duotone'
import ChatRoundLineIcon from '~icons/solar/chat-round-line-bold-duotone'
import ClipboardListIcon from '~icons/solar/clipboard-list-bold-duotone'
import ShieldUserIcon from '~icons/solar/shield-user-bold-duotone'
import SleepingIcon from '~icons/solar/sleeping-bold-duotone'
import UserIdIcon from '~icons/solar/user-id-bold-duotone'
import VolumeLoudIcon from '~icons/solar/volume-loud-bold-duotone'
import Widget5Icon from '~icons/solar/widget-5-bold-duotone'
import { tints, type MenuEntry } from '@/common/menu'

/** What a brand's owner does for all venues at once. */
export const chainMenu: MenuEntry[] = [
  { title: '多馆卡名称', icon: CardIcon, tint: tints.red, path: 'pages/manage/card-name/list' },
  { title: '客询管理', icon: ChatRoundLineIcon, tint: tints.orange, path: 'pages/subscribe/inquire/index' },
]

export const venueMenu: MenuEntry[] = [
  { title: '场馆列表', icon: Buildings2Icon, tint: tints.blue, path: 'pages/venues-manage/setting' },
  { title: '场馆放假', icon: SleepingIcon, tint: tints.violet, path: 'pages/venues-manage/holiday' },
  { title: '员工管理', icon: UserIdIcon, tint: tints.yellow, path: 'pages/manage/management/list' },
  { title: '公告管理', icon: VolumeLoudIcon, tint: tints.orange, path: 'pages/manage/notice/list' },
]

export const systemMenu: MenuEntry[] = [
  { title: '内容配置', icon: Widget5Icon, tint: tints.teal, path: 'pages/venues-manage/config/content' },
  { title: '角色权限', icon: ShieldUserIcon, tint: tints.green, path: 'pages/venues-manage/role/list' },
  { title: '操作日志', icon: ClipboardListIcon, tint: tints.blue, path: 'pages/statistics/log' },
]
