import { entry, value, word, type Id } from '../entry'

export const contract = {
  SignDefault: entry<unknown, { id: Id }>({
    method: 'get',
    url: 'contract/template',
    route: [value('id'), word('default_save_form')],
  }),
  List: entry({ method: 'get', url: 'contract' }),
  Add: entry({ method: 'post', url: 'contract/template' }),
  Sign: entry({ method: 'post', url: 'contract' }),
  Cancel: entry<unknown, { id: Id }>({ method: 'put', url: 'contract', route: [value('id'), word('undo_dispose')] }),
  Void: entry<unknown, { id: Id }>({ method: 'put', url: 'contract', route: [value('id'), word('dispose')] }),
  Info: entry<unknown, { id: Id }>({ method: 'get', url: 'contract', route: [value('id')] }),
  Rename: entry<unknown, { id: Id }>({ method: 'put', url: 'contract', route: [value('id'), word('rename')] }),
  Upload: entry({ method: 'post', url: 'contract/template/upload' }),
  EditInfo: entry<unknown, { id: Id }>({ method: 'get', url: 'contract/template', route: [value('id'), word('edit')] }),
  TemInfo: entry<unknown, { id: Id }>({ method: 'get', url: 'contract/template', route: [value('id')] }),
  Edit: entry<unknown, { id: Id }>({ method: 'put', url: 'contract/template', route: [value('id')] }),
  Del: entry<unknown, { id: Id }>({ method: 'delete', url: 'contract/template', route: [value('id')] }),
  TemList: entry({ method: 'get', url: 'contract/template' }),
  SetInfo: entry({ method: 'get', url: 'contract/template/default_setting' }),
  EditSet: entry({ method: 'put', url: 'contract/template/default_setting' }),
  AddTag: entry({ method: 'post', url: 'contract/tag' }),
  DelTag: entry<unknown, { id: Id }>({ method: 'delete', url: 'contract/tag', route: [value('id')] }),
  TagList: entry({ method: 'get', url: 'contract/tag' }),
}
