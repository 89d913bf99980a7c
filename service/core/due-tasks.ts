import type { Db } from './db'

/** Carries out what has fallen due between `since`, when the tasks ran last, and `now`. */
type DueTask = (db: Db, now: Date, since: Date) => void

const dueTasks: DueTask[] = []

/**
 * Registers work that falls due as time passes, such as reminding members of a class. All tasks run before each call, so a second
 * run must change nothing.
 */
export const addDueTask = (task: DueTask) => void dueTasks.push(task)

const lastRuns = new WeakMap<Db, Date>()

export function runDueTasks(db: Db, now: Date) {
  const since = lastRuns.get(db) ?? now
  lastRuns.set(db, now)
  for (const run of dueTasks) run(db, now, since)
}
