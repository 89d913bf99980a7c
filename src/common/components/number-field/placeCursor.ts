/** A zero gives way to what is typed: with 688 it would make 6880. A tap before the number counts as one behind it. */
export function placeCursor({ target }: MouseEvent) {
  if (!(target instanceof HTMLInputElement)) return
  // "0." isn't selected: somebody is typing "0.5".
  if (/^0(\.00)?$/.test(target.value)) target.select()
  else if (!target.selectionEnd) target.setSelectionRange(target.value.length, target.value.length)
}
