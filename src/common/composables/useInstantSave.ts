import { TransportError } from '@/common/request/errors'
import { currentPlace, type CallHeader } from '@/common/request/http'
import { attempt, toast } from '@/shell/feedback'
import { onReconnect } from './useReconnect'

interface InstantSave<Row extends object> {
  /** `stored` is the row as the service has it, to tell what has changed. */
  send: (row: Row, here: CallHeader, stored: Row) => Promise<unknown>
  /** What the service has of the row, to show that when a change got no answer. */
  read: (row: Row, here: CallHeader) => Promise<Partial<Row> | undefined>
  done?: (row: Row) => string
  /** Told when a change couldn't be saved, with the service's reason. */
  failed?: string
}

const isSame = (one: unknown, other: unknown) => one === other || JSON.stringify(one) === JSON.stringify(other)

/**
 * Switches and fields that save at once: `change(row, { status: 1 })` shows the change and sends the row. One request runs
 * at a time for each row, and the last state wins. What is refused goes back; without an answer the row shows what stands.
 * The row is reactive: `useRecord(async () => reactive(await api.agendaRemind_setting()))`.
 * What is sent after a slow reply still belongs `here`, even when the user has gone on to another venue.
 */
export function useInstantSave<Row extends object>({ send, read, done, failed }: InstantSave<Row>) {
  const saving = new Set<Row>()
  /** Rows of which nobody knows what stands, and where to ask. */
  const unsure = new Map<Row, CallHeader>()
  const changesIn = (row: Row, before: Row) =>
    (Object.keys(row) as (keyof Row)[]).filter((field) => !isSame(row[field], before[field]))

  onReconnect(() => {
    for (const [row, here] of unsure)
      void read(row, here).then(
        (found) => !saving.has(row) && unsure.delete(row) && Object.assign(row, found),
        () => {},
      )
  })

  return async function change(row: Row, changes: Partial<Row>) {
    let stored = { ...row }
    Object.assign(row, changes)
    if (saving.has(row)) return
    saving.add(row)
    unsure.delete(row)
    const here = currentPlace()

    async function save(sent: Row) {
      try {
        await send(sent, here, stored)
        stored = sent
      } catch (error) {
        if (!(error instanceof TransportError)) throw error
        const changed = changesIn(sent, stored)
        unsure.set(row, here)
        const present = await read(sent, here).catch(() => {
          throw error
        })
        const found = { ...stored, ...present }
        unsure.delete(row)
        // Somebody else has changed this meanwhile: it isn't put back with the next try.
        for (const field of changesIn(found, stored).filter((other) => !changed.includes(other))) {
          if (isSame(row[field], sent[field])) row[field] = found[field]
          sent[field] = found[field]
        }
        stored = found
        if (changed.some((field) => !isSame(found[field], sent[field]))) throw error
      }
    }

    // What already stands counts as saved.
    let isSaved = true
    try {
      while (changesIn(row, stored).length) {
        const sent = { ...row }
        isSaved = await attempt(() => save(sent), failed)
        if (!isSaved && !changesIn(row, sent).length) Object.assign(row, stored)
      }
    } finally {
      saving.delete(row)
    }
    if (isSaved && done) void toast.success(done(row))
  }
}
