import { entry, named, type Id } from '../entry'

export const coursesubscribe = {
  List: entry({ method: 'get', url: 'course_subscribe' }),
  GroupList: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'course_subscribe/group', route: [named('venues_id')] }),
  PrivateList: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'course_subscribe/private', route: [named('venues_id')] }),
  FineList: entry<unknown, { venues_id: Id }>({ method: 'get', url: 'course_subscribe/fine', route: [named('venues_id')] }),
}
