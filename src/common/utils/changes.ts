/** The same text for what is the same: "3", as it was typed, is the 3 that a service keeps. */
export const comparable = (value: unknown) =>
  JSON.stringify(value, (_, part: unknown) => (typeof part === 'number' ? String(part) : part))

export const fieldsChanged = <Row extends object>(row: Row, before: Row) =>
  (Object.keys(row) as (keyof Row)[]).filter((field) => comparable(row[field]) !== comparable(before[field]))

/** What was changed in a record, to send that alone over what stands by then. */
export const changesIn = <Row extends object>(row: Row, before: Row) =>
  Object.fromEntries(fieldsChanged(row, before).map((field) => [field, row[field]])) as Partial<Row>
