import { entry, value } from '../entry'

export const inquireTrack = {
  List: entry({ method: 'get', url: 'user_inquire_track' }),
  Detail: entry({ method: 'get', url: 'user_inquire_track', route: [value('id')] }),
  Edit: entry({ method: 'put', url: 'user_inquire_track', route: [value('id')] }),
  Add: entry({ method: 'post', url: 'user_inquire_track' }),
  Del: entry({ method: 'delete', url: 'user_inquire_track', route: [value('id')] }),
  Export: entry({ method: 'download', url: 'user_inquire_track/export' }),
}
