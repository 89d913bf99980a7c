import { entry, value } from '../entry'

export const accountBook = {
  GetAccountBookList: entry({ method: 'get', url: 'account_book' }),
  GetAccountBookTypeList: entry({ method: 'get', url: 'account_book/type' }),
  AddAccountBook: entry({ method: 'post', url: 'account_book' }),
  GetAccountBookDetail: entry({ method: 'get', url: 'account_book', route: [value('id')] }),
  UpdateAccountBook: entry({ method: 'put', url: 'account_book', route: [value('id')] }),
  DeleteAccountBook: entry({ method: 'delete', url: 'account_book', route: [value('id')] }),
}
