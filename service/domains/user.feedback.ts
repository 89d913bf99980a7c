import type { Handlers } from '../handlers'
import { text } from '../params'

export const user: Handlers<'user'> = {
  /** What users want from the service's people, who read it in their own office. */
  SubmitFeedback({ type, content, images }, { db, staff, now, reply }) {
    db.feedback.push({
      staff: staff.id,
      type: text(type, '请选择反馈类型'),
      content: text(content, '请填写反馈内容'),
      image: text(images),
      time: now.getTime(),
    })
    return reply('提交成功', null)
  },
}
