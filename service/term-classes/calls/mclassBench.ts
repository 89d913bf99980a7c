import { type Handlers, id, list, nextId, page, Refusal } from '../../core'

export const mclassBench: Handlers<'mclassBench'> = {
  Photo({ class_schedule_id, ...params }, { db, venue }) {
    const photos = db.lessonPhotos.filter(
      (photo) => photo.venues_id === venue?.id && photo.class_schedule_id === id(class_schedule_id),
    )
    return page(photos, params, { show: ({ id, images }) => ({ id, images }) })
  },

  PhotoEdit({ class_schedule_id, images }, { db, venue, demand, reply }) {
    demand('s_mclass_operation')
    if (!venue) throw new Refusal('请选择场馆')
    for (const path of list(images, '请选择图片').map(String))
      db.lessonPhotos.push({
        id: nextId(db.lessonPhotos),
        venues_id: venue.id,
        class_schedule_id: id(class_schedule_id),
        images: path,
      })
    return reply('上传成功', null)
  },
}
