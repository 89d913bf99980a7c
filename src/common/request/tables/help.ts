import type { Flag } from '@/records/common'
import { entry, named, value, type Id } from '../entry'

export const help = {
  List: entry({ method: 'get', url: 'article', version: 2 }),
  Detail: entry<unknown, { id: Id }>({ method: 'get', url: 'article', route: [value('id')], version: 2 }),
  Center: entry({ method: 'get', url: 'article/data', version: 2 }),
  Put: entry<unknown, { id: Id; set_result: Id }>({
    method: 'put',
    url: 'article',
    route: [value('id'), named('set_result')],
    version: 2,
  }),
  Care: entry({ method: 'get', url: 'article/recommend', version: 2 }),
  Classify: entry<unknown, { category_id: Id }>({
    method: 'get',
    url: 'article/category',
    route: [value('category_id')],
    version: 2,
  }),
  Guide: entry({ method: 'get', url: 'guide' }),
  Report: entry({ method: 'post', url: 'guide/log/report' }),
  GuideInit: entry<{ study: Flag }>({ method: 'get', url: 'guide/init' }),
}
