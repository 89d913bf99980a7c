import { Empty } from 'vant/es'
import 'vant/es/empty/style/index'
import { mend } from './mend'

/** The picture says nothing that the words under it don't. */
export default mend(Empty, (empty) => empty.querySelector('img')?.setAttribute('alt', ''))
