import { pictureUrl } from '@/common/request/base'
import { TanPreviewImage } from '@/platform/album'

export const showPictures = (paths: readonly string[], firstIndex: number) => TanPreviewImage(paths.map(pictureUrl), firstIndex)
