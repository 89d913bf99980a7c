import type { FormInstance } from 'vant'
import { nextTick } from 'vue'
import { toast } from '@/shell/feedback'

/** Whether the form may be sent. What is wrong stands under its field, and the first of it is told and brought into view. */
export async function checkFields(form: FormInstance | null | undefined) {
  try {
    await form?.validate()
    return true
  } catch (failures) {
    void toast((failures as { message?: string }[])[0]?.message ?? '请检查填写内容')
    await nextTick()
    const root: HTMLElement | undefined = form?.$el
    root?.querySelector('.van-field__error-message')?.scrollIntoView({ block: 'center' })
    return false
  }
}
