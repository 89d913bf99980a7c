import { entry, value, type Id } from '../entry'

export const evaluation = {
  List: entry({ method: 'get', url: 'comments', version: 2 }),
  Detail: entry<unknown, { id: Id }>({ method: 'get', url: 'comments', route: [value('id')], version: 2 }),
  Del: entry<unknown, { id: Id }>({ method: 'delete', url: 'comments', route: [value('id')], version: 2 }),
  Sift: entry<unknown, { id: Id }>({ method: 'put', url: 'comments/sift', route: [value('id')], version: 2 }),
  UnSift: entry<unknown, { id: Id }>({ method: 'put', url: 'comments/un_sift', route: [value('id')], version: 2 }),
  SellList: entry<unknown, { goods_id: Id }>({ method: 'get', url: 'comments/goods', route: [value('goods_id')], version: 2 }),
  CourseList: entry<unknown, { course_id: Id }>({
    method: 'get',
    url: 'comments/course',
    route: [value('course_id')],
    version: 2,
  }),
  CustomList: entry({ method: 'get', url: 'comments/virtual', version: 2 }),
  AddCustom: entry({ method: 'post', url: 'comments', version: 2 }),
  Show: entry<unknown, { id: Id }>({ method: 'put', url: 'comments/hidden', route: [value('id')], version: 2 }),
  UnShow: entry<unknown, { id: Id }>({ method: 'put', url: 'comments/un_hidden', route: [value('id')], version: 2 }),
  Reply: entry<unknown, { id: Id }>({ method: 'post', url: 'comments/reply', route: [value('id')], version: 2 }),
  Template: entry({ method: 'get', url: 'comments/template', version: 2 }),
  UnRead: entry<{ count: number }>({ method: 'get', url: 'comments/unread', version: 2 }),
  Score: entry({ method: 'get', url: 'comments/data', version: 2 }),
}
