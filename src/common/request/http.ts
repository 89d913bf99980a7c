import { clientId } from '@/platform/push'
import { storage } from '@/platform/storage'
import { BASE_URL, VERSION_NAME } from './base'
import { DroppedCall, ServiceError, TransportError } from './errors'
import { followUp, redirectToVenueChoice, toLogin } from './outcomes'

/** How a call differs from the others: set by its entry in the tables, or by its caller. */
export interface CallHeader {
  /** false: the call needs no chosen venue. */
  hasAppid?: boolean
  /** The caller tells the failure itself. */
  hideError?: boolean
  is_refresh?: boolean
}

export interface Reply<Data = unknown> {
  status: number
  msg: string
  data: Data
}

export interface Call {
  method: string
  /** Below the service's base address, with its leading "/". */
  path: string
  data?: unknown
  header?: CallHeader
}

const TIME_OUT = 60_000

/** Sends a call and gives its reply. Whatever isn't a success rejects, after the user has been told. */
export async function request<Data>(call: Call): Promise<Reply<Data>> {
  const token = storage.get<string>('token')
  const reply = await send<Data>(call)
  if (reply.status === 200) return reply
  if (reply.status === 408) return renewAndResend(call, token)
  followUp(reply, call.header)
  throw new ServiceError(reply.status, reply.msg, reply.data)
}

async function renewAndResend<Data>(call: Call, expired: string | undefined) {
  // Another call may have renewed the token while this one was on its way.
  if (storage.get('token') === expired) await refreshAccessToken()
  const reply = await send<Data>(call)
  if (reply.status === 200) return reply
  if (reply.status === 408) toLogin()
  else followUp(reply, call.header)
  throw new ServiceError(reply.status, reply.msg, reply.data)
}

let refreshing: Promise<void> | undefined

/** Renews an expired token: once for all who wait for it. */
export const refreshAccessToken = () =>
  (refreshing ??= renewToken().finally(() => {
    refreshing = undefined
  }))

async function renewToken() {
  const old = { token: storage.get<string>('token'), refresh_token: storage.get<string>('refresh_token') }
  const reply = await send<Partial<typeof old> | null>({
    method: 'post',
    path: '/store/v1/refresh_token',
    data: old,
    header: { hasAppid: false },
  })
  // Whoever logged in or out meanwhile has tokens of their own.
  const isStale = storage.get('token') !== old.token
  if (reply.status !== 200) {
    if (!isStale) toLogin()
    throw new ServiceError(reply.status, reply.msg, reply.data)
  }
  if (isStale) return
  if (reply.data?.token) storage.set('token', reply.data.token)
  if (reply.data?.refresh_token) storage.set('refresh_token', reply.data.refresh_token)
}

async function send<Data>({ method, path, data, header }: Call): Promise<Reply<Data>> {
  const verb = method.toUpperCase()
  const headers = {
    'content-type': 'application/json;charset=UTF-8',
    'client-id': clientId(),
    Platform: 'app',
    ...callHeaders(header),
  }
  const payload = withoutAppid(data)
  const url = BASE_URL + (verb === 'GET' ? withSearch(path, payload) : path)
  const body = verb === 'GET' || payload === undefined ? undefined : JSON.stringify(payload)
  try {
    const response = await fetch(url, { method: verb, headers, body, signal: AbortSignal.timeout(TIME_OUT) })
    if (!response.ok) throw new TransportError(`${response.status}`)
    return (await response.json()) as Reply<Data>
  } catch (error) {
    throw error instanceof TransportError ? error : new TransportError(String(error))
  }
}

/** The login and the chosen venue. A call that needs a venue is not sent without one. */
function callHeaders(header: CallHeader = {}): Record<string, string> {
  const headers = authHeaders(BASE_URL)
  if (!headers.Authorization) return { version: VERSION_NAME }
  if (header.hasAppid !== false && !(headers['App-Id'] && headers['Venues-Id'])) {
    redirectToVenueChoice()
    throw new DroppedCall('no venue')
  }
  if (header.hasAppid === false) {
    delete headers['App-Id']
    delete headers['Venues-Id']
  }
  return headers
}

/** The headers that name the user and the venue. They go to the configured service and nowhere else. */
export function authHeaders(url: string): Record<string, string> {
  if (new URL(url, BASE_URL).origin !== new URL(BASE_URL).origin) return {}
  const token = storage.get<string>('token')
  const venue = storage.get<{ id?: number; appid?: string | number }>('currentVenue')
  return {
    version: VERSION_NAME,
    ...(token && { Authorization: `Bearer ${token}` }),
    ...(venue?.appid && venue.id && { 'App-Id': String(venue.appid), 'Venues-Id': String(venue.id) }),
  }
}

/** The brand travels in the headers alone. */
function withoutAppid(data: unknown) {
  if (!data || Array.isArray(data) || typeof data !== 'object' || !('appid' in data) || !data.appid) return data
  const { appid: _, ...rest } = data
  return rest
}

/** Some paths open the query themselves: "user/5/order?". */
function withSearch(path: string, data: unknown) {
  const pairs = Object.entries(data ?? {}).flatMap(([key, value]) =>
    value === undefined || value === null ? [] : [[key, typeof value === 'object' ? JSON.stringify(value) : String(value)]],
  )
  return pairs.length ? `${path.replace(/\?$/, '')}?${new URLSearchParams(pairs)}` : path
}
