import { ServiceError } from '@/common/request/errors'
import { api } from '@/common/request/http.api'
import type { Id } from '@/common/request/endpoint'
import { ReplyStatus } from '@/records/reply'

/** A member's card as it is now. The service may answer without one, or with an empty list. */
export async function loadCard(id: Id) {
  const { data } = await api.userCardDetail({ id })
  if (!data?.id) throw new ServiceError(ReplyStatus.gone, '当前会员卡信息异常')
  return { data }
}
