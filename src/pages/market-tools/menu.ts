import BagIcon from '~icons/solar/bag-4-bold-duotone'
import ComboIcon from '~icons/solar/layers-bold-duotone'
import FlashIcon from '~icons/solar/bolt-bold-duotone'
import GroupBuyIcon from '~icons/solar/users-group-two-rounded-bold-duotone'
import PosterIcon from '~icons/solar/gallery-wide-bold-duotone'
import SignUpIcon from '~icons/solar/clipboard-check-bold-duotone'
import { tints, type MenuGroup } from '@/common/menu'

/** All that brings in members and sells to them. */
export const menu: MenuGroup[] = [
  {
    title: '营销工具',
    entries: [
      {
        title: '拼团',
        access: 's_group_booking',
        icon: GroupBuyIcon,
        guideName: 'booking',
        tint: tints.orange,
        path: 'pages/poster/group-booking/group-booking',
      },
      {
        title: '售卡',
        access: 's_seckill',
        icon: BagIcon,
        guideName: 'ico_nov_mall',
        tint: tints.teal,
        path: 'pages/poster/mallCard/mallMenu',
      },
      {
        title: '秒杀',
        access: 's_seckill2',
        icon: FlashIcon,
        guideName: 'sekill2',
        tint: tints.red,
        path: 'pages/poster/mallCard/mallMenu',
        params: { type: 1 },
      },
      {
        title: '活动报名',
        access: 's_offline_event',
        icon: SignUpIcon,
        guideName: 'sign_up',
        tint: tints.blue,
        path: 'pages/poster/activity-registration/activity-registration',
      },
      {
        title: '组合套餐',
        access: 's_card_combo',
        icon: ComboIcon,
        guideName: 'zuheka',
        tint: tints.violet,
        path: 'pages/poster/assembly/assembly',
      },
      {
        title: '海报生成',
        access: 's_poster',
        icon: PosterIcon,
        guideName: 'poster',
        tint: tints.green,
        path: 'pages/poster/index',
      },
    ],
  },
]
