import { ServiceError } from '@/common/request/errors'
import { api } from '@/common/request/http.api'
import { ReplyStatus } from '@/records/reply'

/** For a deleted flash sale, the service may answer with nothing or with an empty list. */
export async function loadFlashSale(id: string) {
  const { data } = await api.seckillInfo({ id })
  if (!data?.id) throw new ServiceError(ReplyStatus.gone, '没有找到有效数据')
  return { data }
}
