import { isSettled, type ServiceError } from '@/common/request/errors'
import type { CallHeader, Reply } from '@/common/request/http'
import { delay } from '@/common/utils/tasks'
import { storage } from '@/platform/storage'
import { useCommonStore } from '@/store/modules/common'
import { useUserStore } from '@/store/modules/user'
import { toast } from './feedback'
import { isOpen, redirect, relaunch, stack, topPage, whenIdle } from './navigation'

/** What a reply's status asks of the app, besides failing the call. */
export function followUp({ status, msg }: Reply, header: CallHeader = {}, error?: ServiceError) {
  switch (status) {
    case 401:
    // Expired again right after its renewal.
    case 408:
      return toLogin()
    case 410:
      return void toMaintenance(msg)
    case 601:
      return void leaveVenue(msg)
    // The caller shows the question and sends again.
    case 701:
    case 702:
      return
    case 1002:
      return checkUpdate()
    default:
      if (msg === '无操作权限') refreshRights()
      // Whoever waits for the reply hears of it first, and may show it on the page.
      if (!header.hideError && msg) setTimeout(() => error?.isShown || void toast(msg))
  }
}

/** Rights are given and taken away while the app is open. */
export function refreshRights() {
  if (!storage.get('token') || !useCommonStore().hasVenue) return
  useUserStore()
    .getUserInfo()
    .catch((error: unknown) => {
      if (!isSettled(error)) throw error
    })
}

/** Several calls may fail for the same reason at once; each way out is taken by the first of them. */
const underway = new Set<string>()
async function once(name: string, action: () => Promise<unknown>) {
  if (underway.has(name)) return
  underway.add(name)
  try {
    await action()
  } finally {
    underway.delete(name)
  }
}

/** The login is over, unless another tab of the browser has just renewed it or logged in again. */
export const toLogin = () =>
  void once('login', async () => {
    const token = storage.get('token')
    // Whoever is registering, or setting a new password, stays there.
    if (!topPage()?.path.startsWith('pages/login/')) {
      // The failing call's own handlers run before its page goes.
      if (stack.length) await delay(50)
      if (storage.get('token') !== token) return
      await relaunch('pages/login/index')
    }
    if (storage.get('token') === token) void useCommonStore().logout()
  })

/** Offers a newer version of the app, if there is one. */
export const checkUpdate = () => void once('update', async () => (await import('./update')).offerUpdate())

const toMaintenance = (msg: string) =>
  once('maintenance', async () => {
    storage.set('maintainMsg', msg)
    if (!isOpen('pages/public/maintain')) await relaunch('pages/public/maintain')
  })

/** The user may no longer work at the chosen venue. Entering an only venue again by itself would end here again. */
const leaveVenue = (msg: string) =>
  once('venue', async () => {
    void toast(msg)
    const common = useCommonStore()
    common.setVenues([])
    common.setCurrentVenue()
    if (isOpen('pages/index/selectvenue')) await common.getVenues()
    else await relaunch('pages/index/selectvenue')
  })

export const redirectToVenueChoice = () =>
  void once('chooser', async () => {
    await whenIdle()
    if (stack.length && !isOpen('pages/index/selectvenue')) await redirect('pages/index/selectvenue')
  })
