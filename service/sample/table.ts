/** Reads a table of text: the first line names the columns, cells lie between bars. */
export function table<Column extends string>(text: string): Record<Column, string>[] {
  const [columns = [], ...rows] = text
    .trim()
    .split('\n')
    .map((line) => line.split('|').map((cell) => cell.trim()))
  return rows.map(
    (cells) => Object.fromEntries(columns.map((column, index) => [column, cells[index] ?? ''])) as Record<Column, string>,
  )
}
