import type { Paged } from '@/records/common'
import type { Visitor } from '@/records/member'
import { entry, named, value } from '../entry'

export const visitor = {
  List: entry<Paged<Visitor>>({ method: 'get', url: 'visitor', route: [named('venues_id')] }),
  Add: entry({ method: 'post', url: 'visitor' }),
  EditInfo: entry({ method: 'put', url: 'visitor', route: [value('id')] }),
  Info: entry({ method: 'get', url: 'visitor', route: [value('id')] }),
  Delete: entry({ method: 'delete', url: 'visitor', route: [value('id')] }),
  AddTrack: entry({ method: 'post', url: 'user_track' }),
  TrackList: entry({ method: 'get', url: 'user_track', route: [named('user_id')] }),
  EditTrack: entry({ method: 'put', url: 'user_track', route: [value('id')] }),
  DeleteTrack: entry({ method: 'delete', url: 'user_track', route: [value('id')] }),
}
