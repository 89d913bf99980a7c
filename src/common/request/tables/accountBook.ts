import { entry, value, type Id } from '../entry'

export const accountBook = {
  GetAccountBookList: entry({ method: 'get', url: 'account_book' }),
  GetAccountBookTypeList: entry({ method: 'get', url: 'account_book/type' }),
  AddAccountBook: entry({ method: 'post', url: 'account_book' }),
  GetAccountBookDetail: entry<unknown, { id: Id }>({ method: 'get', url: 'account_book', route: [value('id')] }),
  UpdateAccountBook: entry<unknown, { id: Id }>({ method: 'put', url: 'account_book', route: [value('id')] }),
  DeleteAccountBook: entry<unknown, { id: Id }>({ method: 'delete', url: 'account_book', route: [value('id')] }),
}
