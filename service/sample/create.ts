import type { Db, DraftDb } from '../core'
import { sampleStudio } from './studio'

interface SampleFile {
  records?: Record<string, (db: Db, now: Date) => unknown>
  /** Changes or adds to records of other files, once all are there. */
  extend?(db: Db, now: Date): void
}
const sampleFiles = Object.values(import.meta.glob<SampleFile>('./more/*.ts', { eager: true }))

/** A fresh sample studio whose dates lie around `now`. */
export function createDb(now: Date): DraftDb {
  const db = sampleStudio(now) as DraftDb
  const names = sampleFiles.flatMap(({ records = {} }) =>
    Object.entries(records).map(([name, make]) => defineLazily(db, name, make, now)),
  )
  // Reading an array makes it.
  for (const name of names) void db[name]
  for (const { extend } of sampleFiles) extend?.(db, now)
  return db
}

/** An array is made when it is first read, so that files may use each other's in any order. */
function defineLazily(db: Db, name: string, make: (db: Db, now: Date) => unknown, now: Date) {
  let isBeingMade = false
  function get() {
    if (isBeingMade) throw new Error(`the sample's ${name} need themselves`)
    isBeingMade = true
    const value = make(db, now)
    Object.defineProperty(db, name, { value, configurable: true, enumerable: true, writable: true })
    return value
  }
  Object.defineProperty(db, name, { configurable: true, enumerable: true, get })
  return name as keyof Db
}
