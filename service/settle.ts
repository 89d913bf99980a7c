import type { Db } from './db'

type Settlement = (db: Db, now: Date) => void

const settlements: Settlement[] = []

/** Adds what falls due with time: it is applied before each call, so it must do nothing the second time. */
export const whenDue = (settlement: Settlement) => void settlements.push(settlement)

export function settle(db: Db, now: Date) {
  for (const apply of settlements) apply(db, now)
}
