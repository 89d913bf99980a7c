import type { Stored } from '@/records/stored'
import { isPhone } from './native'

type Key = keyof Stored

/**
 * What the app remembers between starts. Reads are answered from memory and give a fresh copy each time, so a caller that
 * changes what it got changes nothing stored. Writes go through to the browser's storage or the phone's preferences.
 */
export const storage = {
  /** Await once at start-up, before anything reads. */
  ready: (): Promise<void> => loaded,

  get<Name extends Key>(key: Name): Stored[Name] | undefined {
    const text = values.get(key)
    if (text === undefined) return undefined
    try {
      return JSON.parse(text) as Stored[Name]
    } catch {
      return undefined // written by something else under the same address
    }
  },

  set<Name extends Key>(key: Name, value: Stored[Name]): Stored[Name] {
    const text: string | undefined = JSON.stringify(value)
    if (text === undefined) {
      storage.remove(key)
    } else {
      values.set(key, text)
      keeper.set(key, text)
    }
    return value
  },

  /** Like `set`, but gone with the next start unless `keep` follows. */
  lend<Name extends Key>(key: Name, value: Stored[Name]) {
    values.set(key, JSON.stringify(value))
  },

  keep(key: Key) {
    const text = values.get(key)
    if (text !== undefined) keeper.set(key, text)
  },

  remove(key: Key) {
    values.delete(key)
    keeper.remove(key)
  },

  clear() {
    values.clear()
    keeper.clear()
  },

  keys: () => [...values.keys()],
}

interface Keeper {
  /** Fills `values` with what earlier runs left. */
  load(): Promise<void>
  set(key: string, text: string): void
  remove(key: string): void
  clear(): void
}

/** A browser may refuse its storage (private window, full); the app then remembers until it is closed. */
function quietly(action: () => void) {
  try {
    action()
  } catch {
    return
  }
}

const browserKeeper: Keeper = {
  async load() {
    quietly(() => {
      for (const key of Object.keys(localStorage)) values.set(key, localStorage.getItem(key) ?? '')
      addEventListener('storage', followOtherTabs)
      returnToPlace()
    })
  },
  set: (key, text) =>
    quietly(() => {
      localStorage.setItem(key, text)
      if (PLACE.includes(key)) sessionStorage.setItem(key, text)
    }),
  remove: (key) =>
    quietly(() => {
      localStorage.removeItem(key)
      sessionStorage.removeItem(key)
    }),
  clear: () =>
    quietly(() => {
      localStorage.clear()
      sessionStorage.clear()
    }),
}

/** Where a tab of the browser works. The browser keeps it for each tab, as long as that is open. */
const PLACE = ['currentVenue', 'lastVenue']

/** After a reload the tab goes on at its own venue, whichever another tab has chosen since. */
function returnToPlace() {
  const venue = sessionStorage.getItem('currentVenue')
  if (!venue || !values.has('token')) return
  // Kept by the other tab, about its venue.
  if (venue !== values.get('currentVenue')) for (const key of ['userInfo', 'privateLook']) values.delete(key)
  for (const key of PLACE) {
    const own = sessionStorage.getItem(key)
    if (own) values.set(key, own)
    else values.delete(key)
  }
}

/**
 * The browser's tabs share the login. The rest stays each tab's own: a venue that was chosen in another one
 * must not get what this one saves.
 */
function followOtherTabs({ key, newValue, storageArea }: StorageEvent) {
  if (storageArea !== localStorage || (key !== 'token' && key !== 'refresh_token')) return
  if (newValue !== null) return void values.set(key, newValue)
  values.delete(key)
  // The next login may know nothing of this tab's venue.
  quietly(() => PLACE.forEach((name) => sessionStorage.removeItem(name)))
}

/** One write after the other: the last value set is the one that stays. */
let lastWrite: Promise<unknown> = Promise.resolve()
type Preferences = (typeof import('@capacitor/preferences'))['Preferences']

function write(action: (preferences: Preferences) => Promise<void>) {
  const next = async () => action((await import('@capacitor/preferences')).Preferences)
  lastWrite = lastWrite.then(next, next)
  lastWrite.catch(() => undefined) // the phone is full: remembered until the app is closed
}

const phoneKeeper: Keeper = {
  async load() {
    const { Preferences } = await import('@capacitor/preferences')
    const { keys } = await Preferences.keys()
    await Promise.all(
      keys.map(async (key) => {
        const { value } = await Preferences.get({ key })
        if (value !== null) values.set(key, value)
      }),
    )
  },
  set: (key, value) => write((preferences) => preferences.set({ key, value })),
  remove: (key) => write((preferences) => preferences.remove({ key })),
  clear: () => write((preferences) => preferences.clear()),
}

const values = new Map<string, string>()
const keeper = isPhone() ? phoneKeeper : browserKeeper
const loaded = keeper.load()
