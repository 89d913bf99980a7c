import { entry, value } from '../entry'

export const evaluation = {
  List: entry({ method: 'get', url: 'comments', version: 2 }),
  Detail: entry({ method: 'get', url: 'comments', route: [value('id')], version: 2 }),
  Del: entry({ method: 'delete', url: 'comments', route: [value('id')], version: 2 }),
  Sift: entry({ method: 'put', url: 'comments/sift', route: [value('id')], version: 2 }),
  UnSift: entry({ method: 'put', url: 'comments/un_sift', route: [value('id')], version: 2 }),
  SellList: entry({ method: 'get', url: 'comments/goods', route: [value('goods_id')], version: 2 }),
  CourseList: entry({ method: 'get', url: 'comments/course', route: [value('course_id')], version: 2 }),
  CustomList: entry({ method: 'get', url: 'comments/virtual', version: 2 }),
  AddCustom: entry({ method: 'post', url: 'comments', version: 2 }),
  Show: entry({ method: 'put', url: 'comments/hidden', route: [value('id')], version: 2 }),
  UnShow: entry({ method: 'put', url: 'comments/un_hidden', route: [value('id')], version: 2 }),
  Reply: entry({ method: 'post', url: 'comments/reply', route: [value('id')], version: 2 }),
  Template: entry({ method: 'get', url: 'comments/template', version: 2 }),
  UnRead: entry<{ count: number }>({ method: 'get', url: 'comments/unread', version: 2 }),
  Score: entry({ method: 'get', url: 'comments/data', version: 2 }),
}
