/** Words and numbers stay whole; Chinese breaks anywhere but before a closing mark. */
const PIECES = /(?:[!-~]+|.)[，。！？；：、）》」』”’…]*/gsu

/**
 * Breaks a text into lines no wider than `width`, as `measure` has it. What is left after the last line that it may have
 * is cut, and ends in "…".
 */
export function breakLines(text: string, width: number, most: number, measure: (text: string) => number) {
  const fits = (line: string) => measure(line.trimEnd()) <= width
  const pieces = (text.match(PIECES) ?? []).flatMap((piece) => (fits(piece) ? [piece] : [...piece]))
  const lines = ['']
  for (const piece of pieces) {
    const line = lines.at(-1) ?? ''
    if (piece === '\n') lines.push('')
    else if (!line || fits(line + piece)) lines[lines.length - 1] = line + piece
    else lines.push(piece.trimStart())
  }
  const shown = lines.slice(0, most).map((line) => line.trimEnd())
  if (lines.length > most) {
    const last = [...(shown.pop() ?? '')]
    while (last.length && !fits(`${last.join('')}…`)) last.pop()
    shown.push(`${last.join('').trimEnd()}…`)
  }
  return shown
}
