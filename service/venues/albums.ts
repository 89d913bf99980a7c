import { ALBUM_SIZE, type Photo } from '@/records/photo'
import { type Context, find, ids, nextId, Refusal, removeAll, text } from '../core'

/** Whose pictures they are: the number of them stands with the owner. */
interface Owner {
  id: number
  photos_count: number
}
export type AlbumKind = 'course' | 'staff' | 'venue'

/** The album of a course, a staff member or a venue. */
export function albumOf({ db, files }: Context, kind: AlbumKind, owner: Owner) {
  const isOwn = (photo: (typeof db.photos)[number]) => photo.kind === kind && photo.owner === owner.id
  const photos = () => db.photos.filter(isOwn)
  const keep = (own: typeof db.photos) => {
    removeAll(db.photos, isOwn)
    db.photos.push(...own)
    owner.photos_count = own.length
  }
  return {
    list: (): Photo[] => photos().map(({ id, image }) => ({ id, image })),

    add(file: unknown) {
      const path = text(file)
      if (!files.get(path)?.type.startsWith('image/')) throw new Refusal('请选择图片')
      if (photos().length >= ALBUM_SIZE) throw new Refusal(`最多上传${ALBUM_SIZE}张照片`)
      keep([...photos(), { id: nextId(db.photos), kind, owner: owner.id, image: path }])
      return { path }
    },

    remove: (id: unknown) => {
      const gone = find(photos(), id, '照片不存在')
      keep(photos().filter((photo) => photo !== gone))
    },

    /** A photo that isn't named was added since, and stands at the end. */
    sort(order: unknown) {
      const wanted = ids(order)
      const place = ({ id }: Photo) => (wanted.includes(id) ? wanted.indexOf(id) : wanted.length)
      keep(photos().sort((one, other) => place(one) - place(other)))
    },
  }
}
