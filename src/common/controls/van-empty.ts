import { Empty } from 'vant/es'
import 'vant/es/empty/style/index'
import { mend } from './mend'

/** The picture says nothing that the words under it don't. They are read out as they come. */
export default mend(Empty, (empty) => {
  empty.querySelector('img')?.setAttribute('alt', '')
  empty.querySelector('.van-empty__description')?.setAttribute('role', 'alert')
})
