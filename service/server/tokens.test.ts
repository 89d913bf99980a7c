import { expect, test } from 'vitest'
import { ReplyStatus } from '@/records/reply'
import { endLogins, issueTokens, noLogins, readToken } from './tokens'

const start = new Date('2024-05-01T09:00:00')
const later = (hours: number) => new Date(start.getTime() + hours * 3_600_000)
const refusedWith = (status: number) => expect.objectContaining({ status })

test('an access token expires, and its refresh token renews the same login', () => {
  const logins = noLogins()
  const old = issueTokens(7, start)
  expect(readToken(old.token, 'access', logins, later(1)).account).toBe(7)
  expect(() => readToken(old.token, 'access', logins, later(3))).toThrow(refusedWith(ReplyStatus.tokenExpired))

  const { account, session } = readToken(old.refresh_token, 'refresh', logins, later(3))
  const renewed = issueTokens(account, later(3), session)
  expect(readToken(renewed.token, 'access', logins, later(4)).account).toBe(7)

  logins.endedSessions.add(session)
  for (const { token, refresh_token } of [old, renewed]) {
    expect(() => readToken(token, 'access', logins, later(4))).toThrow(refusedWith(ReplyStatus.loggedOut))
    expect(() => readToken(refresh_token, 'refresh', logins, later(4))).toThrow(refusedWith(ReplyStatus.loggedOut))
  }
})

test('an account’s logins end, but for the one that ends the others', () => {
  const logins = noLogins()
  const [own, other, another] = [issueTokens(7, start, 'own'), issueTokens(7, start), issueTokens(8, start)]
  const goesOn = ({ token, refresh_token }: typeof own) => {
    readToken(token, 'access', logins, later(1))
    readToken(refresh_token, 'refresh', logins, later(1))
  }
  endLogins(logins, 7, later(1), 'own')
  goesOn(own)
  goesOn(another)
  expect(() => goesOn(other)).toThrow(refusedWith(ReplyStatus.loggedOut))
  endLogins(logins, 7, later(1))
  expect(() => goesOn(own)).toThrow(refusedWith(ReplyStatus.loggedOut))
})

test('nothing but its own kind of token is a login', () => {
  const { token, refresh_token } = issueTokens(7, start)
  for (const forged of [undefined, '', 'a.b', refresh_token, token.replace('.7.', '.1.')])
    expect(() => readToken(forged, 'access', noLogins(), start)).toThrow(refusedWith(ReplyStatus.loggedOut))
})
