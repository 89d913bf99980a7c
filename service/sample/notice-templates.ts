import { table } from './table'

/** How a notice reaches members. */
export type Channel = 'sms' | 'wechat'

/** The titles under which templates stand. */
export const noticeGroups: Record<string, string> = { subscribe: '约课通知', card: '会员卡通知', care: '会员关怀' }

const rows = table<'channel' | 'group' | 'name' | 'zh_name' | 'recommended' | 'template'>(`
  channel | group | name | zh_name | recommended | template
  sms | subscribe | subscribe | 预约成功 | 1 | 您已成功预约{时间}的{课程}，请提前十分钟到馆更衣。
  sms | subscribe | cancel | 预约取消 | 1 | 您预约的{时间}的{课程}已取消，期待您下次到来。
  sms | subscribe | queue | 候补成功 | 1 | 您排队的{时间}的{课程}已有空位，并为您预约成功。
  sms | subscribe | remind | 上课提醒 | 1 | 您预约的{课程}将于{时间}开始，请准时到馆。
  sms | card | expire | 会员卡到期 | 1 | 您的会员卡即将到期，续卡可享优惠，详情请咨询会籍顾问。
  sms | care | birthday | 生日祝福 |  | 祝您生日快乐！愿您在新的一岁里身心舒展，喜乐平安。
  wechat | subscribe | subscribe | 预约成功通知 | 1 | <p><b>预约成功</b></p><p>课程名称：流瑜伽</p><p>上课时间：10:00 - 11:00</p><p>请提前十分钟到馆更衣。</p>
  wechat | subscribe | cancel | 预约取消通知 | 1 | <p><b>预约取消</b></p><p>课程名称：流瑜伽</p><p>取消原因：人数不足</p>
  wechat | subscribe | queue | 排队候补通知 |  | <p><b>候补成功</b></p><p>您排队的课程已有空位，并为您预约成功。</p>
  wechat | card | open | 开卡成功通知 | 1 | <p><b>开卡成功</b></p><p>会员卡：年卡</p><p>有效期：365天</p>
  wechat | card | expire | 会员卡到期提醒 | 1 | <p><b>会员卡即将到期</b></p><p>到期后将<font color="#c92323">无法预约课程</font>，请及时续卡。</p>
  wechat | care | integral | 积分变动通知 |  | <p><b>积分变动</b></p><p>变动原因：上课签到</p><p>变动积分：+10</p>
`)

export const noticeTemplates = rows.map(({ channel, recommended, ...template }, index) => ({
  id: index + 1,
  channel: channel as Channel,
  is_recommend: recommended === '1',
  ...template,
}))
