import ArchiveMinimalisticIcon from '~icons/solar/archive-minimalistic-bold-duotone'
import Armchair2Icon from '~icons/solar/armchair-2-bold-duotone'
import BellBingIcon from '~icons/solar/bell-bing-bold-duotone'
import BodyIcon from '~icons/solar/body-bold-duotone'
import Buildings2Icon from '~icons/solar/buildings-2-bold-duotone'
import CalendarIcon from '~icons/solar/calendar-bold-duotone'
import CalendarDateIcon from '~icons/solar/calendar-date-bold-duotone'
import CalendarMarkIcon from '~icons/solar/calendar-mark-bold-duotone'
import CalendarMinimalisticIcon from '~icons/solar/calendar-minimalistic-bold-duotone'
import CardIcon from '~icons/solar/card-bold-duotone'
import Card2Icon from '~icons/solar/card-2-bold-duotone'
import ChatRoundDotsIcon from '~icons/solar/chat-round-dots-bold-duotone'
import ChatRoundLineIcon from '~icons/solar/chat-round-line-bold-duotone'
import ChecklistMinimalisticIcon from '~icons/solar/checklist-minimalistic-bold-duotone'
import DocumentTextIcon from '~icons/solar/document-text-bold-duotone'
import ForbiddenCircleIcon from '~icons/solar/forbidden-circle-bold-duotone'
import HomeSmileIcon from '~icons/solar/home-smile-bold-duotone'
import LetterIcon from '~icons/solar/letter-bold-duotone'
import NotebookIcon from '~icons/solar/notebook-bold-duotone'
import PhoneCallingRoundedIcon from '~icons/solar/phone-calling-rounded-bold-duotone'
import QrCodeIcon from '~icons/solar/qr-code-bold-duotone'
import SettingsMinimalisticIcon from '~icons/solar/settings-minimalistic-bold-duotone'
import SleepingIcon from '~icons/solar/sleeping-bold-duotone'
import SmartphoneIcon from '~icons/solar/smartphone-bold-duotone'
import SquareAcademicCapIcon from '~icons/solar/square-academic-cap-bold-duotone'
import StarIcon from '~icons/solar/star-bold-duotone'
import UploadSquareIcon from '~icons/solar/upload-square-bold-duotone'
import UserIdIcon from '~icons/solar/user-id-bold-duotone'
import UserPlusIcon from '~icons/solar/user-plus-bold-duotone'
import UserSpeakIcon from '~icons/solar/user-speak-bold-duotone'
import UsersGroupRoundedIcon from '~icons/solar/users-group-rounded-bold-duotone'
import VolumeLoudIcon from '~icons/solar/volume-loud-bold-duotone'
import WalletMoneyIcon from '~icons/solar/wallet-money-bold-duotone'
import { tints, type MenuGroup } from '@/common/menu'
import { CourseKind } from '@/records/common'

/** Every management function of a venue. */
export const menu: MenuGroup[] = [
  {
    title: '工作台',
    entries: [
      {
        title: '代约团课',
        icon: CalendarMarkIcon,
        guideName: 'xy_yueke',
        tint: tints.teal,
        path: 'pages/subscribe/index',
        params: { type: CourseKind.group },
      },
      {
        title: '代约私教',
        icon: UserSpeakIcon,
        guideName: 'sijiaokecheng',
        tint: tints.violet,
        path: 'pages/subscribe/index',
        params: { type: CourseKind.private },
      },
      { title: '扫码签到', icon: QrCodeIcon, guideName: 'shouye', tint: tints.blue, path: 'pages/manage/sign/index' },
      {
        title: '爽约惩罚',
        access: 's_workbench_promise_penalty',
        icon: ForbiddenCircleIcon,
        guideName: 'mima',
        tint: tints.red,
        path: 'pages/manage/penalty/index',
      },
      {
        title: '班课签到',
        access: 's_mclass_operation',
        icon: ChecklistMinimalisticIcon,
        guideName: 'ico_nov_signin',
        tint: tints.green,
        path: 'pages/manage/mini-class/subscribe',
      },
      {
        title: '客询管理',
        access: 's_inquire',
        icon: ChatRoundLineIcon,
        guideName: 'a-kexunguanli2x',
        tint: tints.orange,
        path: 'pages/subscribe/inquire/index',
      },
      {
        title: '评价管理',
        access: 's_comments',
        icon: StarIcon,
        guideName: 'ico_nov_evaluate',
        tint: tints.yellow,
        path: 'pages/subscribe/evaluationManage/index',
      },
      {
        title: '请假管理',
        access: 's_ask_log',
        icon: CalendarMinimalisticIcon,
        guideName: 'ico_holidayManage',
        tint: tints.blue,
        path: 'pages/subscribe/holidayManage/index',
      },
      {
        title: '储物柜',
        access: 's_locker',
        icon: ArchiveMinimalisticIcon,
        guideName: 'ico_cabinet2',
        tint: tints.violet,
        path: 'pages/subscribe/locker/index',
      },
      {
        title: '回访管理',
        access: 's_user_track',
        icon: PhoneCallingRoundedIcon,
        guideName: 'ico_access',
        tint: tints.teal,
        path: 'pages/manage/visitors/manage',
      },
    ],
  },
  {
    title: '会员/访客管理',
    entries: [
      {
        title: '会员',
        access: 's_user_list',
        icon: UsersGroupRoundedIcon,
        guideName: 'ico_nov_member',
        tint: tints.orange,
        path: 'pages/manage/member/list',
      },
      {
        title: '访客',
        access: 's_visitors_list',
        icon: UserPlusIcon,
        guideName: 'chakan',
        tint: tints.violet,
        path: 'pages/manage/visitors/list',
      },
      {
        title: '会员卡',
        access: 's_user_vipcard',
        icon: Card2Icon,
        guideName: 'huiyuanvipqia01',
        tint: tints.teal,
        path: 'pages/manage/card-user/list',
      },
      {
        title: '制作会员卡',
        access: 's_membership_card',
        icon: CardIcon,
        guideName: 'ico_nov_card',
        tint: tints.red,
        path: 'pages/manage/card-name/list',
        params: { show: 0 },
      },
      {
        title: '导入',
        access: 's_user_vipcard_import',
        icon: UploadSquareIcon,
        guideName: 'ico_upload',
        tint: tints.blue,
        path: 'pages/manage/member/member-import',
      },
      {
        title: '电子合同',
        access: 's_contract',
        icon: DocumentTextIcon,
        guideName: 'word_tag',
        tint: tints.green,
        path: 'pages/manage/contract/index',
      },
    ],
  },
  {
    title: '课程管理',
    entries: [
      {
        title: '课程管理',
        access: 's_course_list',
        icon: NotebookIcon,
        guideName: 'ico_nov_lesson',
        tint: tints.green,
        path: 'pages/manage/class/list',
      },
      {
        title: '课程表',
        access: 's_course_curriculum',
        icon: CalendarIcon,
        guideName: 'ico_nov_league',
        tint: tints.blue,
        path: 'pages/subscribe/schedule/index',
      },
      {
        title: '班课课程表',
        access: 's_mclass_schedule',
        icon: CalendarDateIcon,
        guideName: 'rili21',
        tint: tints.violet,
        path: 'pages/manage/mini-class/schedule/index',
      },
      {
        title: '课时费设置',
        access: 's_classfee_list',
        icon: WalletMoneyIcon,
        guideName: 'keshifeiguanli',
        tint: tints.yellow,
        path: 'pages/manage/class_fee/list',
      },
      {
        title: '班课管理',
        access: 's_mclass',
        icon: SquareAcademicCapIcon,
        guideName: 'banji',
        tint: tints.teal,
        path: 'pages/manage/mini-class/index',
      },
    ],
  },
  {
    title: '场馆管理',
    entries: [
      {
        title: '场馆管理',
        access: 's_venues_list',
        icon: Buildings2Icon,
        guideName: 'ico_nov_venue',
        tint: tints.blue,
        path: 'pages/manage/venues/info',
      },
      {
        title: '教室管理',
        access: 's_venues_classroom',
        icon: Armchair2Icon,
        guideName: 'jiaoshi1',
        tint: tints.teal,
        path: 'pages/manage/classroom/list',
      },
      {
        title: '员工/教练',
        access: 's_venues_employee',
        icon: UserIdIcon,
        guideName: 'qiyeguanli_yuangongguanli',
        tint: tints.yellow,
        path: 'pages/manage/management/list',
      },
      {
        title: '公告管理',
        access: 's_notice',
        icon: VolumeLoudIcon,
        guideName: 'zizhutuiguang',
        tint: tints.orange,
        path: 'pages/manage/notice/list',
      },
      {
        title: '场馆放假',
        access: 's_venues_holiday',
        icon: SleepingIcon,
        guideName: 'rili',
        tint: tints.violet,
        path: 'pages/manage/holiday/index',
      },
    ],
  },
  {
    title: '系统设置',
    entries: [
      {
        title: '首页管理',
        access: 's_index_config',
        icon: HomeSmileIcon,
        guideName: 'ico_nov_house',
        tint: tints.orange,
        path: 'pages/manage/system/client/manage/homeManage',
      },
      {
        title: '约课端配置',
        icon: SmartphoneIcon,
        guideName: 'ico_nov_applet',
        tint: tints.teal,
        path: 'pages/manage/system/client/index',
      },
      {
        title: '预约设置',
        access: 's_orderRule',
        icon: SettingsMinimalisticIcon,
        guideName: 'yuyueshezhi',
        tint: tints.blue,
        path: 'pages/manage/system/orderRule/list',
      },
      {
        title: '提醒设置',
        access: 's_remind_setting',
        icon: BellBingIcon,
        guideName: 'tixingshezhi',
        tint: tints.red,
        path: 'pages/manage/system/remind_setting/list',
      },
      {
        title: '体测模版',
        access: 's_side_template',
        icon: BodyIcon,
        guideName: 'tice',
        tint: tints.green,
        path: 'pages/manage/system/side_template/list',
      },
      {
        title: '短信配置',
        access: 's_sms_config',
        icon: LetterIcon,
        guideName: 'a-ziyuan2',
        tint: tints.yellow,
        path: 'pages/manage/system/sms/index',
      },
      {
        title: '微信通知配置',
        access: 's_store_wxconfig_template',
        icon: ChatRoundDotsIcon,
        guideName: 'weixin1',
        tint: tints.green,
        path: 'pages/manage/system/wxTemplate/index',
      },
    ],
  },
]
