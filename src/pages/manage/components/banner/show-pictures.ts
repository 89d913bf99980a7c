import { pictureUrl } from '@/common/request/base'
import { TanPreviewImage } from '@/platform/album'

/** Full screen, beginning with one of them. */
export const showPictures = (paths: readonly string[], first: number) => TanPreviewImage(paths.map(pictureUrl), first)
