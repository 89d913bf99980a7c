import { svg } from '../sample/svg'

export interface Design {
  title: string
  note: string
  ground: string
  accent: string
  isWide: boolean
}

/**
 * A material as a picture, with a code or with the place for one. When it is drawn anew, another `version` makes sure that the
 * picture's address changes, even if it looks the same.
 */
export function drawMaterial({ title, note, ground, accent, isWide }: Design, code = '', version = 0) {
  const [width, height] = isWide ? [1200, 750] : [750, 1330]
  const [x, y, side] = isWide ? [690, 165, 420] : [155, 610, 440]
  const [middle, top] = isWide ? [340, 340] : [375, 300]
  const text = `text-anchor="middle" font-family="sans-serif" fill="#fff"`
  const inside = code
    ? `<image href="${code}" x="${x + 20}" y="${y + 20}" width="${side - 40}" height="${side - 40}"/>`
    : `<rect x="${x + 60}" y="${y + 60}" width="${side - 120}" height="${side - 120}" rx="24" fill="${ground}" opacity=".2"/>`
  return svg(
    width,
    height,
    `<g data-version="${version}"><rect width="${width}" height="${height}" fill="${ground}"/>
    <circle cx="${width}" cy="60" r="280" fill="${accent}"/><circle cx="40" cy="${height}" r="220" fill="${accent}"/>
    <text x="${middle}" y="${top}" font-size="92" font-weight="bold" ${text}>${title}</text>
    <text x="${middle}" y="${top + 90}" font-size="38" ${text}>${note}</text>
    <rect x="${x}" y="${y}" width="${side}" height="${side}" rx="36" fill="#fff"/>${inside}</g>`,
  )
}
