import type { Paged } from '@/records/common'
import type { Notice, NoticeRow } from '@/records/studio'
import { entry, named, value, type Id, type ListParams } from '../entry'

type NoticeFields = Pick<Notice, 'title' | 'content' | 'category_id'> & { venues_id: Id }

export const notice = {
  List: entry<Paged<NoticeRow>, ListParams & { venues_id: Id }>({ method: 'get', url: 'notice', route: [named('venues_id')] }),
  Add: entry<null, NoticeFields>({ method: 'post', url: 'notice' }),
  /** `update_time`: the notice's, as it was when the form was opened. */
  Edit: entry<null, NoticeFields & Pick<Notice, 'weigh' | 'update_time'> & { id: Id }>({
    method: 'put',
    url: 'notice',
    route: [value('id')],
  }),
  Delete: entry<null, { id: Id }>({ method: 'delete', url: 'notice', route: [value('id')] }),
  Info: entry<NoticeRow, { id: Id }>({ method: 'get', url: 'notice', route: [value('id')] }),
  /** The whole list, in its new order. */
  SaveAll: entry<null, Pick<Notice, 'id' | 'weigh'>[]>({ method: 'post', url: 'notice_save_all' }),
}
