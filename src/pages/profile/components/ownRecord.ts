import { ServiceError } from '@/common/request/errors'
import { useUserStore } from '@/store/modules/user'

/** The user's own staff record, read anew; everything that shows it follows. */
export async function readOwnRecord() {
  const { data } = await useUserStore().getUserInfo()
  if (!data.storeInfo) throw new ServiceError(404, '员工信息不存在')
  return { data: data.storeInfo }
}
