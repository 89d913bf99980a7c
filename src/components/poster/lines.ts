/** Words and numbers stay whole; Chinese breaks anywhere but before a closing mark. */
const PIECES = /(?:[!-~]+|.)[，。！？；：、）》」』”’…]*/gsu

/**
 * Breaks a text into lines no wider than `width`, as `measure` has it: about equally long ones, so that no letter is left
 * alone. A text that needs more than `maxLines` lines is cut, and ends in "…".
 */
export function breakLines(text: string, width: number, maxLines: number, measure: (text: string) => number) {
  const widthOf = (line: string) => measure(line.trimEnd())
  const widest = (rows: string[]) => Math.max(...rows.map(widthOf))
  const fits = (line: string) => widthOf(line) <= width
  const words = text.match(PIECES) ?? []
  // A word that is wider than a line breaks between any two letters.
  const pieces = words.flatMap((word) => (fits(word) ? [word] : [...word]))
  let lines = wrap(pieces, fits)
  while (lines.length <= maxLines) {
    const longest = widest(lines)
    const narrower = wrap(pieces, (line) => widthOf(line) < longest)
    if (narrower.length > lines.length || widest(narrower) >= longest) break
    lines = narrower
  }
  const shown = lines.slice(0, maxLines).map((line) => line.trimEnd())
  if (lines.length > maxLines) {
    const last = [...(shown.pop() ?? '')]
    while (last.length && !fits(`${last.join('')}…`)) last.pop()
    shown.push(`${last.join('').trimEnd()}…`)
  }
  return shown
}

function wrap(pieces: string[], fits: (line: string) => boolean) {
  const lines = ['']
  for (const piece of pieces) {
    const line = lines.at(-1) ?? ''
    if (piece === '\n') lines.push('')
    else if (!line || fits(line + piece)) lines[lines.length - 1] = line + piece
    else lines.push(piece.trimStart())
  }
  return lines
}
