import { watch } from 'vue'
import { defaultPictures } from '@/common/components/cover-field/default-pictures'
import type { useRecordForm } from '@/common/composables/useRecordForm'
import { attempt } from '@/shell/feedback'

/** A form without a cover starts with the first one that is recommended. */
export function useFirstCover<Form extends { cover: string }>(
  { form, status, preset }: Pick<ReturnType<typeof useRecordForm<Form>>, 'form' | 'status' | 'preset'>,
  set: string,
) {
  watch(
    status,
    (now) =>
      now === 'ready' &&
      !form.value.cover &&
      attempt(async () => {
        const [cover = ''] = await defaultPictures(set)
        if (!form.value.cover) preset({ cover } as Partial<Form>)
      }),
    { immediate: true },
  )
}
