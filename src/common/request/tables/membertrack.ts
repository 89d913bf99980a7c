import { download, entry, named, value, type Id } from '../entry'

export const membertrack = {
  List: entry<unknown, { user_id: Id }>({ method: 'get', url: 'user_track', route: [named('user_id')] }),
  Add: entry({ method: 'post', url: 'user_track' }),
  Upload: entry<unknown, { venues_id: Id; type: Id; import_type: Id }>({
    method: 'post',
    url: 'user_membership_card/import',
    route: [named('venues_id'), named('type'), named('import_type')],
  }),
  DownCard: download({ url: 'static/user_membership_card.xlsx', storehHide: true, isOpen: true }),
  Down: download({ url: 'static/user_membership.xlsx', storehHide: true, isOpen: true }),
  TrackList: entry({ method: 'get', url: 'user_track' }),
  TrackInfo: entry<unknown, { id: Id }>({ method: 'get', url: 'user_track', route: [value('id')] }),
  TrackExport: download({ url: 'user_track/export' }),
}
