import { icons } from '@iconify-json/solar'

/** An icon of the app's own set as a picture address. */
export function icon(name: string, color: string) {
  const body = icons.icons[name]?.body
  if (!body) throw new Error(`there is no icon ${name}`)
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="48" height="48" viewBox="0 0 24 24" color="${color}">${body}</svg>`
  return `data:image/svg+xml,${encodeURIComponent(drawing)}`
}
