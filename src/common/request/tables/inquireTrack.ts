import { download, entry, value, type Id } from '../entry'

export const inquireTrack = {
  List: entry({ method: 'get', url: 'user_inquire_track' }),
  Detail: entry<unknown, { id: Id }>({ method: 'get', url: 'user_inquire_track', route: [value('id')] }),
  Edit: entry<unknown, { id: Id }>({ method: 'put', url: 'user_inquire_track', route: [value('id')] }),
  Add: entry({ method: 'post', url: 'user_inquire_track' }),
  Del: entry<unknown, { id: Id }>({ method: 'delete', url: 'user_inquire_track', route: [value('id')] }),
  Export: download({ url: 'user_inquire_track/export' }),
}
