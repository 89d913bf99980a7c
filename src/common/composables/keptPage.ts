import { currentLogin } from '@/common/request/http'
import { useCommonStore } from '@/store/modules/common'

let login = currentLogin()
let pages = new Map<string, unknown>()

/** Keeps a list's first page in memory for the next opening, for this login, brand and venue alone. */
export function keptPage<Data>(name: string) {
  if (login !== currentLogin()) pages = new Map()
  login = currentLogin()
  const { appid, id } = useCommonStore().currentVenue
  const own = pages
  const key = [appid, id, name].join()
  return { read: () => own.get(key) as Data | undefined, write: (data: Data) => void own.set(key, data) }
}
