import { currentPlace, type CallHeader } from '@/common/request/http'
import { attempt, toast } from '@/shell/feedback'

/**
 * Switches and fields that save at once: `change(row, { status: 1 })` shows the change and sends the row. One request runs
 * at a time for each row, the last state wins, and what is refused goes back to what the service holds.
 * The row is reactive: `useRecord(async () => reactive(await api.agendaRemind_setting()))`.
 * What is sent after a slow reply still belongs `here`, even when the user has gone on to another venue. `stored` is the row
 * as the service has it, to tell what has changed.
 */
export function useInstantSave<Row extends object>(
  send: (row: Row, here: CallHeader, stored: Row) => Promise<unknown>,
  done?: (row: Row) => string,
) {
  const saving = new Set<Row>()
  const differ = (row: Row, other: Row) => (Object.keys(row) as (keyof Row)[]).some((field) => row[field] !== other[field])

  return async function change(row: Row, changes: Partial<Row>) {
    let stored = { ...row }
    Object.assign(row, changes)
    if (saving.has(row)) return
    saving.add(row)
    const here = currentPlace()
    // What already stands counts as saved.
    let isSaved = true
    try {
      while (differ(row, stored)) {
        const sent = { ...row }
        isSaved = await attempt(() => send(sent, here, stored))
        if (isSaved) stored = sent
        else if (!differ(row, sent)) Object.assign(row, stored)
      }
    } finally {
      saving.delete(row)
    }
    if (isSaved && done) void toast.success(done(row))
  }
}
