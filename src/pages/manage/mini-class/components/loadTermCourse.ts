import type { Id } from '@/common/request/endpoint'
import { ServiceError } from '@/common/request/errors'
import { api } from '@/common/request/http.api'
import { ReplyStatus } from '@/records/reply'

/** The course that a page was opened for. Without an id, the page shows that the course is missing. */
export async function loadTermCourse(id: Id | undefined) {
  if (!id) throw new ServiceError(ReplyStatus.gone, '课程信息错误，请重试')
  return api.mclassCourseInfo({ id })
}
