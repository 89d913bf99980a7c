import { TransportError } from '@/common/request/errors'
import { currentPlace, type CallHeader } from '@/common/request/http'
import { comparable, fieldsChanged } from '@/common/utils/changes'
import { attempt, toast } from '@/shell/feedback'
import { onReconnect } from './useReconnect'

interface InstantSave<Row extends object> {
  /** `stored` is the row as the service has it, to tell what has changed. */
  send: (row: Row, here: CallHeader, stored: Row) => Promise<unknown>
  /** What the service has of the row, to show that when a change got no answer. `stored` is what it had before, as far as known. */
  read: (row: Row, here: CallHeader, stored: Row) => Promise<Partial<Row> | undefined>
  done?: (row: Row) => string
  /** Told when a change couldn't be saved, with the service's reason. */
  failed?: string
}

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

  onReconnect(() => {
    for (const [row, here] of unsure)
      void read(row, here, row).then(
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
        const changed = fieldsChanged(sent, stored)
        unsure.set(row, here)
        const present = await read(sent, here, stored).catch(() => {
          throw error
        })
        const found = { ...stored, ...present }
        unsure.delete(row)
        // Somebody else has changed this meanwhile: it isn't put back with the next try.
        for (const field of fieldsChanged(found, stored).filter((other) => !changed.includes(other))) {
          if (comparable(row[field]) === comparable(sent[field])) row[field] = found[field]
          sent[field] = found[field]
        }
        stored = found
        if (changed.some((field) => comparable(found[field]) !== comparable(sent[field]))) throw error
      }
    }

    // What already stands counts as saved.
    let isSaved = true
    try {
      while (fieldsChanged(row, stored).length) {
        const sent = { ...row }
        isSaved = await attempt(() => save(sent), failed)
        if (!isSaved && !fieldsChanged(row, sent).length) Object.assign(row, stored)
      }
    } finally {
      saving.delete(row)
    }
    if (isSaved && done) void toast.success(done(row))
  }
}
