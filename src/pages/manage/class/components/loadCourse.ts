import type { Id } from '@/common/request/endpoint'
import { ServiceError } from '@/common/request/errors'
import type { Api } from '@/common/request/http.api'
import { ReplyStatus } from '@/records/reply'

/** The course that a page was opened for. A missing id shows an error, and labels that are null become an empty text. */
export async function loadCourse(class_id: Id | undefined, api: Api) {
  if (!class_id) throw new ServiceError(ReplyStatus.gone, '课程信息错误，请重试')
  const { data, ...reply } = await api.courseInfo({ class_id })
  return { ...reply, data: { ...data, label: data.label || '' } }
}
