import type { FormInstance } from 'vant'
import { nextTick } from 'vue'
import { toast } from '@/shell/feedback'

/** Fields that were emptied because their content has been sent aren't blamed for being empty. */
export async function forgetFailures(form: FormInstance | null | undefined) {
  await nextTick()
  // Emptying has them checked, which ends after this.
  await form?.validate().catch(() => {})
  form?.resetValidation()
}

/** Whether the form may be sent. What is wrong stands under its field, and the first of it is told and brought into view. */
export async function checkFields(form: FormInstance | null | undefined) {
  const root: HTMLElement | undefined = form?.$el
  // Checking can wait for a picture on its way: whoever has left meanwhile wants nothing sent.
  const isLeft = () => root?.isConnected === false
  try {
    await form?.validate()
    return !isLeft()
  } catch (failures) {
    if (isLeft()) return false
    await nextTick()
    // The form's own order isn't that on the screen.
    const first = root?.querySelector('.van-field__error-message')
    void toast(first?.textContent || ((failures as { message?: string }[])[0]?.message ?? '请检查填写内容'))
    first?.scrollIntoView({ block: 'center' })
    return false
  }
}
