import { entry, value, word } from '../entry'

export const contract = {
  SignDefault: entry({ method: 'get', url: 'contract/template', route: [value('id'), word('default_save_form')] }),
  List: entry({ method: 'get', url: 'contract' }),
  Add: entry({ method: 'post', url: 'contract/template' }),
  Sign: entry({ method: 'post', url: 'contract' }),
  Cancel: entry({ method: 'put', url: 'contract', route: [value('id'), word('undo_dispose')] }),
  Void: entry({ method: 'put', url: 'contract', route: [value('id'), word('dispose')] }),
  Info: entry({ method: 'get', url: 'contract', route: [value('id')] }),
  Rename: entry({ method: 'put', url: 'contract', route: [value('id'), word('rename')] }),
  Upload: entry({ method: 'post', url: 'contract/template/upload' }),
  EditInfo: entry({ method: 'get', url: 'contract/template', route: [value('id'), word('edit')] }),
  TemInfo: entry({ method: 'get', url: 'contract/template', route: [value('id')] }),
  Edit: entry({ method: 'put', url: 'contract/template', route: [value('id')] }),
  Del: entry({ method: 'delete', url: 'contract/template', route: [value('id')] }),
  TemList: entry({ method: 'get', url: 'contract/template' }),
  SetInfo: entry({ method: 'get', url: 'contract/template/default_setting' }),
  EditSet: entry({ method: 'put', url: 'contract/template/default_setting' }),
  AddTag: entry({ method: 'post', url: 'contract/tag' }),
  DelTag: entry({ method: 'delete', url: 'contract/tag', route: [value('id')] }),
  TagList: entry({ method: 'get', url: 'contract/tag' }),
}
