const kept = new Map<string, unknown>()

/**
 * What one page leaves for another to pick up when it shows again: a changed timetable entry
 * (`list_classSchedule`), a new follow-up (`list_track`), the wish to reload (`refresh`). Taken once.
 */
export const handover = {
  leave: (key: string, value: unknown = true) => void kept.set(key, value),
  take<Value = true>(key: string) {
    const value = kept.get(key) as Value | undefined
    kept.delete(key)
    return value
  },
}
