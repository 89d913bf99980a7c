import { api } from '@/common/request/http.api'
import { useCommonStore } from '@/store/modules/common'

/**
 * The pictures that the service recommends for a kind of record: "course_group", "coach_cover", "venues" …
 * The first is the one that a new record starts with. Without a name, those for classes.
 */
export async function defaultPictures(name?: string): Promise<string[]> {
  if (name) return (await api.venuesdefaultImg({ name })).data ?? []
  const common = useCommonStore()
  await common.getSystemInfo()
  return JSON.parse(common.lq_systemInfo?.default_calss_img || '[]')
}
