import { nextId, Refusal } from '../db'
import type { Handlers } from '../handlers'

export const mclassBench: Handlers<'mclassBench'> = {
  Photo: ({ class_schedule_id }, { db, venue }) =>
    db.lessonPhotos.filter((photo) => photo.venues_id === venue?.id && photo.class_schedule_id === Number(class_schedule_id)),

  PhotoEdit({ class_schedule_id, images }, { db, venue, demand, reply }) {
    demand('s_mclass_operation')
    const sources = String(images ?? '')
      .split(',')
      .filter(Boolean)
    if (!sources.length) throw new Refusal('请选择图片')
    for (const src of sources)
      db.lessonPhotos.push({
        id: nextId(db.lessonPhotos),
        venues_id: venue?.id,
        class_schedule_id: Number(class_schedule_id),
        src,
      })
    return reply('上传成功', null)
  },
}
