import type { LockerDetail } from '@/records/locker'

/** Who uses a locker and since when, as rows of a details section. */
export const lockerUse = ({ status, user, record, update_time }: LockerDetail) => ({
  使用用户: user?.nickname || user?.real_name || '暂无',
  电话: user?.phone || '暂无',
  使用状态: status ? '使用中' : '空闲中',
  使用时间: status ? update_time : '暂无',
  备注: record?.remark || '暂无',
})
