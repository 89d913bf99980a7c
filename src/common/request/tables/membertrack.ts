import { entry, named, value } from '../entry'

export const membertrack = {
  List: entry({ method: 'get', url: 'user_track', route: [named('user_id')] }),
  Add: entry({ method: 'post', url: 'user_track' }),
  Upload: entry({
    method: 'post',
    url: 'user_membership_card/import',
    route: [named('venues_id'), named('type'), named('import_type')],
  }),
  DownCard: entry({ method: 'download', url: 'static/user_membership_card.xlsx', storehHide: true }),
  Down: entry({ method: 'download', url: 'static/user_membership.xlsx', storehHide: true }),
  TrackList: entry({ method: 'get', url: 'user_track' }),
  TrackInfo: entry({ method: 'get', url: 'user_track', route: [value('id')] }),
  TrackExport: entry({ method: 'download', url: 'user_track/export' }),
}
