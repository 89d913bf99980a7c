const units = [
  { name: '万', size: 10_000 },
  { name: '千', size: 1000 },
]

/** An amount for a narrow column: 12345 as "1.2万", 2000 as "2千", 999.5 as it is. */
export function shortMoney(yuan: number) {
  const unit = units.find(({ size }) => yuan >= size)
  return unit ? `${Number((yuan / unit.size).toFixed(1))}${unit.name}` : String(yuan)
}
