import { ref, type Ref } from 'vue'
import { usePick } from '@/common/components/sheet/usePick'
import { confirm, type Question } from '@/shell/feedback'

interface SheetForm<Form extends object> {
  /** What the form opens with, unless `open` is given something else. */
  blank: Form
  /** The sheet is busy meanwhile, and stays open when this is refused. */
  save?: (form: Form) => unknown
  leaveQuestion?: string | Question
}

/**
 * A small form in a `<heye-form-sheet>`: `await label.open(old)` gives the form once it has been saved, or nothing when the
 * user left it. What was typed is not dropped unasked.
 */
export function useSheetForm<Form extends object>({ blank, save, leaveQuestion = '确定退出编辑吗？' }: SheetForm<Form>) {
  const form = ref({}) as Ref<Form>
  let untouched = ''
  function fill(start: Form) {
    untouched = JSON.stringify(start)
    form.value = JSON.parse(untouched) as Form
  }
  fill(blank)
  const { show, open, choose } = usePick<Form>()

  return {
    form,
    show,
    open(start = blank) {
      fill(start)
      return open()
    },
    async submit() {
      // It was closed while a picture was still on its way.
      if (!show.value) return
      await save?.(form.value)
      choose(form.value)
    },
    async leave() {
      if (JSON.stringify(form.value) === untouched || (await confirm(leaveQuestion))) show.value = false
    },
  }
}

export type SheetFormState = Omit<ReturnType<typeof useSheetForm>, 'form' | 'open'>
