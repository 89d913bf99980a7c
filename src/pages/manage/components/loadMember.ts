import type { Id } from '@/common/request/endpoint'
import { ServiceError } from '@/common/request/errors'
import { api } from '@/common/request/http.api'
import { ReplyStatus } from '@/records/reply'

/** A member or a visitor as they are now; null if they were deleted. The service then answers with nothing or with an empty list. */
export async function findMember(id: Id, load: typeof api.visitorInfo = api.userInfo) {
  const { data } = await load({ id })
  return { data: data?.id ? data : null }
}

/** The same for pages that have nothing to show about somebody deleted: it fails, and the page says why. */
export async function loadMember(id: Id, load?: typeof api.visitorInfo) {
  const { data } = await findMember(id, load)
  if (!data) throw new ServiceError(ReplyStatus.gone, '会员已删除')
  return { data }
}
