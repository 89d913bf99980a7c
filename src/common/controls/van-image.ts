import { Image } from 'vant/es'
import 'vant/es/image/style/index'
import { mend } from './mend'

/** A picture beside the name of what it shows needs no text of its own. */
export default mend(Image, () => {}, { alt: '' })
