import type { Brand } from '@/records/brand'
import type { Notice, SmsAllowance } from '@/records/studio'
import type { ShareInfo, Slide, SystemInfo, SystemNotice } from '@/records/system'
import { dayAt, timeText } from './dates'
import { svg } from './svg'
import { table } from './table'

const notices = table<'brand' | 'venue' | 'status' | 'title' | 'content'>(`
  brand | venue | status | title | content
  1001 | 1 | 1 | 明日下午消防检修，部分课程暂停预约 | <p>明日 14:00 至 16:30 滨江馆进行消防设备检修，期间课程暂停预约，给您带来不便敬请谅解。</p>
  1001 | -1 | 1 | 会员生日月礼遇 | <p>生日当月到馆，可领取一份手作茶点，并免费带一位朋友体验团课。</p>
  1001 | 2 | 1 | 湖滨馆新增午间理疗课 | <p>工作日午间新增肩颈理疗，六十分钟，给久坐的你。</p>
  1001 | 1 | 0 | 冥想周招募 | <p>连续七天，每天四十五分钟。名额二十人，详情请咨询前台。</p>
  1002 | 3 | 1 | 新到两张核心床 | <p>器械教室新增两张核心床，私教时段更充裕。</p>
`)

const messages = [
  ['新版课程表支持一键复制上周排课', '<p>在课程表的管理菜单中选择复制，即可把整周课程带到下一周。</p>'],
  ['排队候补功能说明', '<p>课程约满后会员可以排队，有人取消时系统按顺序自动候补并扣卡。</p>'],
  ['关于短信签名报备的通知', '<p>根据运营商要求，请各品牌在本月内完成短信签名报备。</p>'],
]

export function buildNews(now: Date, brands: Brand[]) {
  const smsAllowances: SmsAllowance[] = brands.map(({ id }, index) => ({
    appid: id,
    sms_balance: 1286 - index * 1240,
    sms_internation_balance: 60,
    sms_count: 2000 - index * 1000,
  }))
  return {
    smsAllowances,
    notices: notices.map((notice, index): Notice => {
      const time = timeText(dayAt(now, -1 - index * 9, 640))
      return {
        id: index + 1,
        appid: Number(notice.brand),
        venues_id: Number(notice.venue),
        category_id: 0,
        title: notice.title,
        content: notice.content,
        status: notice.status === '1' ? 1 : 0,
        weigh: 100 - index,
        create_time: time,
        update_time: time,
      }
    }),
    systemNotices: messages.map(([title = '', content = ''], index): SystemNotice => {
      return { id: messages.length - index, title, content, create_time: timeText(dayAt(now, -3 - index * 16, 600)) }
    }),
  }
}

export const slides: Slide[] = ['pages/manage/system/newcomer/index', 'pages/invite/index', ''].map((path, index) => ({
  id: index + 1,
  src: `pictures/slide-${index + 1}.jpg`,
  path,
  channel: 'app',
}))

export const systemInfo: SystemInfo = {
  system_phone: '400-000-5712',
  system_logo: 'pictures/brand-1.png',
  default_calss_img: JSON.stringify([1, 2, 3, 4, 5, 6, 7, 8].map((number) => `pictures/course-${number}.jpg`)),
  schedule_share_bg: 'pictures/slide-2.jpg',
  schedule_share_illustration: '',
  apply_number: 12860,
}

export const shareInfo: ShareInfo = {
  show: true,
  share_link: 'https://studio.example/share',
  img_src: {
    entrance: svg(
      120,
      120,
      '<rect width="120" height="120" rx="60" fill="#348393"/><text x="60" y="56" text-anchor="middle" font-size="26" font-family="sans-serif" fill="#fff">分享</text><text x="60" y="86" text-anchor="middle" font-size="22" font-family="sans-serif" fill="#fff">有礼</text>',
    ),
    head: 'pictures/slide-1.jpg',
    activity: ['pictures/slide-2.jpg'],
    btn: svg(600, 96, '<rect width="600" height="96" rx="48" fill="#348393"/>'),
  },
  text: {
    head_text: '把好用的约课工具分享给同行',
    subtitle_text: '好友开通后，双方各得 200 条短信',
    btn_text: '立即分享',
    foot_text: '活动最终解释权归岚栖所有',
  },
}
