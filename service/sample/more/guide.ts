import type { Sample } from '../../core'
import { table } from '../table'

declare module '../../core/db' {
  interface MoreRecords {
    /** Who has learnt which lesson of the newcomer guide. */
    learntLessons: { staff: number; en_name: string }[]
  }
}

export const records: Sample<'learntLessons'> = { learntLessons: () => [{ staff: 1, en_name: 'venue' }] }

/** `access` is the right that the function takes. `mark` names that function in the menus. */
export const lessons = table<
  'section' | 'en_name' | 'name' | 'sign' | 'color' | 'mark' | 'access' | 'path' | 'describe' | 'text'
>(`
  section | en_name | name | sign | color | mark | access | path | describe | text
  开馆准备 | venue | 完善场馆信息 | 馆 | #5b8def | ico_nov_venue | s_venues_list |  | 地址和电话会显示在会员端 | 完整的场馆地址和电话，可以帮助会员更快找到您。
  开馆准备 | classroom | 添加教室 | 室 | #01b5b4 | jiaoshi1 | s_venues_classroom |  | 排课前先添加上课的教室 | 填写教室名称和容纳人数，排课时会自动带出。
  开馆准备 | staff | 邀请员工 | 员 | #9b7bea | qiyeguanli_yuangongguanli | s_venues_employee |  | 教练和前台各有自己的账号 | 员工提交加入申请后，在员工管理中审核并分配角色。
  日常运营 | schedule | 安排课程表 | 课 | #f2994a | ico_nov_league | s_course_curriculum |  | 会员按课程表自助约课 | 点击空白处即可新增课程，也可以复制上一周的课表。
  日常运营 | booking | 为会员约课 | 约 | #27ae7a | xy_yueke | s_workbench_subscribe |  | 前台代会员预约和签到 | 选择课程后点击「添加预约」，系统自动匹配可用的会员卡。
  日常运营 | card | 为会员发卡 | 卡 | #f57170 | huiyuanvipqia01 | s_user_vipcard |  | 期限卡、次卡和储值卡 | 先制作会员卡，再在会员卡列表中发卡。
  营销推广 | goods | 上架商城商品 | 商 | #e0a526 | ico_nov_mall | s_seckill |  | 会员在约课端自助购卡 | 在售卡管理中新增商品，选择会员卡并设置售价，保存后会员即可在线购买。
`)
