import { entry, named } from '../entry'

export const coursesubscribe = {
  List: entry({ method: 'get', url: 'course_subscribe' }),
  GroupList: entry({ method: 'get', url: 'course_subscribe/group', route: [named('venues_id')] }),
  PrivateList: entry({ method: 'get', url: 'course_subscribe/private', route: [named('venues_id')] }),
  FineList: entry({ method: 'get', url: 'course_subscribe/fine', route: [named('venues_id')] }),
}
