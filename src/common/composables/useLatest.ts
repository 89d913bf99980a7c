/**
 * Drops what a newer request has overtaken: `const reply = await latest(api.courseGroupList(…))`
 * gives nothing when another call went through `latest` meanwhile.
 */
export function useLatest() {
  let turn = 0
  return async <Value>(request: Promise<Value>) => {
    const mine = ++turn
    try {
      const value = await request
      return mine === turn ? value : undefined
    } catch (error) {
      if (mine === turn) throw error
    }
  }
}
