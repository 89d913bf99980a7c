import CalendarSearchIcon from '~icons/solar/calendar-search-bold-duotone'
import CardIcon from '~icons/solar/card-bold-duotone'
import CardTransferIcon from '~icons/solar/card-transfer-bold-duotone'
import ClipboardListIcon from '~icons/solar/clipboard-list-bold-duotone'
import HistoryIcon from '~icons/solar/history-bold-duotone'
import NotesIcon from '~icons/solar/notes-bold-duotone'
import PieChart2Icon from '~icons/solar/pie-chart-2-bold-duotone'
import RankingIcon from '~icons/solar/ranking-bold-duotone'
import WalletMoneyIcon from '~icons/solar/wallet-money-bold-duotone'
import { tints, type MenuGroup } from '@/common/menu'

/** Every statistic and report. */
export const menu: MenuGroup[] = [
  {
    title: '统计报表',
    entries: [
      {
        title: '资产统计',
        access: 's_finance_overview',
        icon: PieChart2Icon,
        tint: tints.teal,
        path: 'pages/statistics/assetStatistics/index',
      },
      { title: '收支记账', icon: NotesIcon, tint: tints.orange, path: 'pages/statistics/accountBook/index' },
      {
        title: '售卡统计',
        access: 's_card_total',
        icon: CardIcon,
        tint: tints.red,
        path: 'pages/statistics/card',
      },
      {
        title: '卡管理统计',
        access: 's_card_management_statistics',
        icon: CardTransferIcon,
        tint: tints.violet,
        path: 'pages/statistics/card-manage-static',
      },
      {
        title: '课时费统计',
        access: 's_class_statistics',
        icon: WalletMoneyIcon,
        tint: tints.yellow,
        path: 'pages/statistics/classfee',
      },
      {
        title: '上课记录',
        access: 's_course_book_log',
        icon: ClipboardListIcon,
        tint: tints.green,
        path: 'pages/statistics/classrecord',
      },
      {
        title: '请假统计',
        icon: CalendarSearchIcon,
        tint: tints.blue,
        path: 'pages/subscribe/holidayManage/holidayStatistical',
      },
      {
        title: '综合排行',
        access: 's_ranking',
        icon: RankingIcon,
        tint: tints.orange,
        path: 'pages/statistics/ranking/index',
      },
      {
        title: '操作日志',
        access: 's_log',
        icon: HistoryIcon,
        tint: tints.teal,
        path: 'pages/statistics/log',
      },
    ],
  },
]
