import type { Paged } from '@/records/common'
import type { FollowUpForm, FollowUpRow } from '@/records/follow-up'
import type { Member, Visitor } from '@/records/member'
import { entry, named, value, type Id, type ListParams } from '../entry'

export const visitor = {
  List: entry<Paged<Visitor>, ListParams & { venues_id: Id }>({ method: 'get', url: 'visitor', route: [named('venues_id')] }),
  Add: entry({ method: 'post', url: 'visitor' }),
  EditInfo: entry<unknown, { id: Id }>({ method: 'put', url: 'visitor', route: [value('id')] }),
  Info: entry<Member, { id: Id }>({ method: 'get', url: 'visitor', route: [value('id')] }),
  Delete: entry<unknown, { id: Id }>({ method: 'delete', url: 'visitor', route: [value('id')] }),
  AddTrack: entry<null, FollowUpForm>({ method: 'post', url: 'user_track' }),
  /** Newest first. */
  TrackList: entry<Paged<FollowUpRow>, ListParams & { user_id: Id }>({
    method: 'get',
    url: 'user_track',
    route: [named('user_id')],
  }),
  EditTrack: entry<unknown, { id: Id }>({ method: 'put', url: 'user_track', route: [value('id')] }),
  DeleteTrack: entry<unknown, { id: Id }>({ method: 'delete', url: 'user_track', route: [value('id')] }),
}
