import { expect, test } from 'vitest'
import { AuditStatus } from '@/records/application'
import { ReplyStatus } from '@/records/reply'
import { callerOf } from '../core'
import { approveBrand, checkJoin, refuseJoin, requestBrand, requestJoin } from './applications'
import { checkCode, sendCode } from '../messages/codes'
import { createMemory, openStudio } from '../server/studios'

const now = new Date()
const phone = { phone: '13900000000', area_code: '86' }

function openWithCode() {
  const studio = openStudio(createMemory(), 'test', now)
  sendCode(studio, phone, now)
  return { studio, proof: { ...phone, code: /\d{4}/.exec(studio.sms[0]?.content ?? '')?.[0] } }
}

test('a code survives checks, expires, and is spent by the request that it proves', () => {
  const { studio, proof } = openWithCode()
  checkCode(studio, proof, now)
  expect(() => checkCode(studio, { ...proof, code: '' }, now)).toThrow('不正确')
  expect(() => checkCode(studio, proof, new Date(now.getTime() + 11 * 60_000))).toThrow('过期')
  requestBrand(studio, { ...proof, brand_name: '山间瑜伽', password: 'secret1' }, now)
  expect(() => checkCode(studio, proof, now)).toThrow('失效')
})

test('a few wrong tries void a code, until another is sent', () => {
  const { studio, proof } = openWithCode()
  const wrong = { ...proof, code: proof.code === '0000' ? '0001' : '0000' }
  for (let tries = 0; tries < 5; tries++) expect(() => checkCode(studio, wrong, now)).toThrow('不正确')
  expect(() => checkCode(studio, proof, now)).toThrow('失效')
  sendCode(studio, phone, now)
  const code = /\d{4}/.exec(studio.sms[0]?.content ?? '')?.[0]
  expect(checkCode(studio, { ...proof, code }, now)).toMatchObject(phone)
})

test('an approved brand has a venue, and an owner who may do everything there and nothing elsewhere', () => {
  const { studio, proof } = openWithCode()
  const { db, brandRequests } = studio
  requestBrand(studio, { ...proof, brand_name: '山间瑜伽', password: 'secret1' }, now)
  const [request] = brandRequests
  if (!request) throw new Error('no request was made')
  approveBrand(studio, request, now)

  const account = db.accounts.at(-1)
  const venue = db.venues.at(-1)
  if (!account || !venue) throw new Error('no account or venue was made')
  expect(callerOf(db, account, venue.appid, venue.id)).toMatchObject({ brand: { name: '山间瑜伽' }, staff: { is_super: 1 } })
  expect(() => callerOf(db, account, 1001, 1)).toThrow(expect.objectContaining({ status: ReplyStatus.venueLost }))
  expect(() => approveBrand(studio, request, now)).toThrow('已处理')
})

test('somebody who was refused by a brand may ask again', () => {
  const { studio, proof } = openWithCode()
  const ask = (code: unknown) => {
    const { sms_temp_uuid } = checkJoin(studio, { ...proof, code, aid: '1001' }, now)
    requestJoin(studio, { ...proof, code, real_name: '小禾', sms_temp_uuid }, now)
  }
  const nextCode = () => {
    sendCode(studio, phone, now)
    return /\d{4}/.exec(studio.sms[0]?.content ?? '')?.[0]
  }
  ask(proof.code)
  expect(() => ask(nextCode())).toThrow('审核中')
  const [request] = studio.db.joinRequests
  if (request) refuseJoin(studio, request, '资料不全', now)
  ask(nextCode())
  const asked = studio.db.joinRequests.filter((request) => request.phone === phone.phone)
  expect(asked.map(({ audit_status }) => audit_status)).toEqual([AuditStatus.underReview, AuditStatus.refused])
})
