import { expect, test } from 'vitest'
import { course, employee, storeuser } from '@/common/request/tables'
import type { StaffForm } from '@/records/staff'
import { openDesk } from '../server/testing'

const FRONT_DESK = 2
const form: StaffForm = {
  ...{ real_name: '新同事', phone: '13911110001', area_code: '86', sex: 2, star_level: 4, color: '', birthday: '' },
  ...{ avatar: '', cover: '', introduce: '', is_private: 0, is_group: 1, is_gold: 0, part_time: 0 },
}

test('who has a role may enter; who leaves, works part-time or has another number may not', async () => {
  const { db, call } = openDesk()
  const { store_user_id } = await call(storeuser.Add, form)
  expect(await call(storeuser.Add, form), 'sent again after a lost reply').toEqual({ store_user_id })
  const login = db.accounts.at(-1)?.id ?? 0
  const enter = () => call(employee.Info, { user_id: store_user_id, venues_id: 1 }, login)
  const employ = (more: object = {}) =>
    call(employee.Add, { store_user_id, venues_id: 1, role_id: [FRONT_DESK], part_time: 0, ...more })

  await expect(enter()).rejects.toThrow('无权')
  await employ()
  expect((await enter()).employee).toMatchObject([{ role_id: FRONT_DESK, state: 1 }])
  await employ({ state: 0 })
  await expect(enter()).rejects.toThrow('无权')
  await employ({ part_time: 1 })
  await expect(enter()).rejects.toThrow('无权')

  await employ()
  const update_time = db.staff.at(-1)?.update_time
  await call(storeuser.Edit, { ...form, id: store_user_id, phone: '13911110002', update_time })
  await expect(enter()).rejects.toThrow('无权')
  await expect(call(storeuser.Add, { ...form, phone: '13911110002', real_name: '另一人' })).rejects.toThrow('已是本品牌员工')
})

test('nobody locks out an owner or themselves, or takes over an owner by their number', async () => {
  const { db, call } = openDesk()
  const owner = db.staff[0]?.id ?? 0
  const manager = db.staff.find(({ real_name }) => real_name === '宋清妍')
  if (!manager) throw new Error('the sample has no manager')
  const { id, account_id } = manager
  const asManager = <Data, Sent extends object>(entry: Parameters<typeof call<Data, Sent>>[0], params: Sent) =>
    call(entry, params, account_id, 2)
  await expect(asManager(storeuser.Edit, { ...form, id: owner })).rejects.toThrow('权限')
  await expect(asManager(storeuser.Delete, { id: owner })).rejects.toThrow('馆主')
  await expect(asManager(storeuser.Delete, { id })).rejects.toThrow('自己')
  const nothing = { store_user_id: id, venues_id: 2, role_id: [], part_time: 0 as const }
  await expect(asManager(employee.Edit, { ...nothing, id })).rejects.toThrow('自己')
})

test('a venue shows its coaches in its own order; who comes later stands at the end', async () => {
  const { call } = openDesk()
  const before = (await call(storeuser.SortList, {})).map(({ id }) => id)
  const moved = [...before.slice(2), ...before.slice(0, 2)]
  await call(storeuser.SortUpload, { store_user_ids: moved })
  const { store_user_id } = await call(storeuser.Add, form)
  await call(employee.Add, { store_user_id, venues_id: 1, role_id: [FRONT_DESK], part_time: 0 })
  const coaches = await call(course.Coach, { venues_id: 1, type: 0 })
  expect(coaches.list.map(({ id }) => id)).toEqual([...moved, store_user_id])
})

test('an outdated form changes neither a person nor their work', async () => {
  const { db, call } = openDesk()
  const coach = db.staff.find(({ real_name }) => real_name === '林知夏')
  if (!coach) throw new Error('the sample has no coach')
  const { id, update_time } = coach
  const work = { id, store_user_id: id, venues_id: 1, role_id: [FRONT_DESK], part_time: 0 as const, update_time }
  await call(employee.Edit, work)
  await call(employee.Edit, work)
  await expect(call(employee.Edit, { ...work, role_id: [] })).rejects.toThrow('已被他人修改')
  await expect(call(storeuser.Edit, { ...form, id, update_time })).rejects.toThrow('已被他人修改')
  expect(db.employments.filter((job) => job.store_user_id === id)).toMatchObject([{ role_id: FRONT_DESK }])
})
