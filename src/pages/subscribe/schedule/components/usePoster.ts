import { reactive } from 'vue'
import { defaultPictures } from '@/components/popup/select-image/default-pictures'
import { api } from '@/common/request/http.api'
import { useCommonStore } from '@/store/modules/common'

/** What the user chooses about the shared picture; it stays as it is while the timetable is open. */
export interface PosterLook {
  title: string
  note: string
  /** What stands in brackets in a course's name goes on a line of its own. */
  centered: boolean
  /** Empty for none, as is the illustration behind the note. */
  qr: string
  caption: string
  illustration: string
}

export function usePoster() {
  const common = useCommonStore()
  const look = reactive<PosterLook>({
    title: '',
    note: '',
    centered: false,
    qr: common.appInfo?.program_open_path ?? '',
    caption: '长按识别二维码\n立即约课',
    illustration: '',
  })
  let isPrepared = false

  return {
    look,
    /** Reads what the venue last wrote under its timetable. */
    async prepare() {
      const [{ data }, pictures] = await Promise.all([
        api.courseNotice({ type: 0 }),
        isPrepared ? [] : defaultPictures('class_schedule'),
      ])
      look.title = data.title.trim() || look.title.trim() || `${common.currentVenue.name}课程表`
      look.note = data.content.trim() || look.note
      look.illustration ||= pictures[0] ?? ''
      isPrepared = true
    },
  }
}
