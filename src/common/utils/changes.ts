/** As a service keeps what was typed: 88.5 for "88.50", and no blanks at the ends. */
function kept(value: unknown) {
  const text = typeof value === 'number' ? String(value) : value
  if (typeof text !== 'string') return text
  return /^-?\d+\.\d+$/.test(text.trim()) ? String(Number(text)) : text.trim()
}

/** The same text for what is the same: "3", as it was typed, is the 3 that a service keeps. */
export const comparable = (value: unknown) => JSON.stringify(value, (_, part: unknown) => kept(part))

export const fieldsChanged = <Row extends object>(row: Row, before: Row) =>
  (Object.keys(row) as (keyof Row)[]).filter((field) => comparable(row[field]) !== comparable(before[field]))

/** What was changed in a record, to send that alone over what stands by then. */
export const changesIn = <Row extends object>(row: Row, before: Row) =>
  Object.fromEntries(fieldsChanged(row, before).map((field) => [field, row[field]])) as Partial<Row>
