const units = [
  { name: '万', size: 10_000 },
  { name: '千', size: 1000 },
]

/** An amount for a narrow column: 12345 as "1.2万", 2000 as "2千", 999.5 and "999.50" as 999.5. */
export function shortMoney(amount: number | string) {
  const yuan = Number(amount)
  const unit = units.find(({ size }) => yuan >= size)
  if (unit) return `${Number((yuan / unit.size).toFixed(1))}${unit.name}`
  return Number.isNaN(yuan) ? '--' : String(yuan)
}
