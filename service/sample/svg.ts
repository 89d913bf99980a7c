/** A small drawing as an address, for pictures that nobody needs as a file. */
export const svg = (width: number, height: number, content: string) =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${content}</svg>`)}`

/** The rubber stamp of a state. */
export const stamp = (text: string, color: string) =>
  svg(
    100,
    100,
    `<g transform="rotate(-18 50 50)" stroke="${color}" fill="none"><circle cx="50" cy="50" r="47" stroke-width="4"/>
    <text x="50" y="60" text-anchor="middle" font-size="${text.length > 2 ? 27 : 32}" font-weight="600" font-family="sans-serif" stroke="none" fill="${color}">${text}</text></g>`,
  )

/** A round-cornered square with one character, in place of an icon. */
export const tile = (colour: string, sign: string) =>
  svg(
    96,
    96,
    `<rect width="96" height="96" rx="28" fill="${colour}"/><text x="48" y="62" text-anchor="middle" font-size="40" font-family="sans-serif" fill="#fff">${sign}</text>`,
  )
