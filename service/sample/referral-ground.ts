import { svg } from './svg'

const textLine = (y: number, size: number, fill: string, text: string, weight = 400) =>
  `<text x="375" y="${y}" text-anchor="middle" font-family="sans-serif" font-size="${size}" font-weight="${weight}" fill="${fill}">${text}</text>`

/** The background of an invitation. The app draws the code on it, 460 pixels wide and 540 from the top. */
export const referralBackground = svg(
  750,
  1332,
  `<defs><linearGradient id="g" x2=".4" y2="1"><stop stop-color="#e8484a"/><stop offset="1" stop-color="#b81f2d"/></linearGradient></defs>
  <rect width="750" height="1332" fill="url(#g)"/>
  <g fill="#fff" opacity=".09"><circle cx="640" cy="110" r="230"/><circle cx="60" cy="1240" r="270"/></g>
  ${textLine(150, 34, '#ffe3b3', '好友邀请')}${textLine(246, 66, '#fff', '一起用岚栖管理场馆', 700)}${textLine(318, 34, '#ffe9d2', '预约 · 会员 · 课表 · 营销，一部手机就够')}
  <rect x="185" y="372" width="380" height="80" rx="40" fill="#ffe3b3"/>${textLine(426, 36, '#8f1520', '注册即送一个月时长', 700)}
  <rect x="105" y="500" width="540" height="630" rx="36" fill="#fff"/>${textLine(1074, 34, '#303133', '扫码注册，立即领取', 600)}
  ${textLine(1222, 38, '#fff', '岚栖', 700)}${textLine(1270, 26, '#ffe9d2', '简单好用的预约管理系统')}`,
)
