import { followLink, platform } from './native'

/** Opens the phone's map at a place; a browser opens one in a new tab. */
export function getAddress(latitude: string | number, longitude: string | number, name: string, address: string) {
  const lat = Number(latitude)
  const lng = Number(longitude)
  if (!Number.isFinite(lat) || !Number.isFinite(lng)) return
  const label = encodeURIComponent([name, address].filter(Boolean).join(' '))
  const maps = {
    android: `geo:${lat},${lng}?q=${lat},${lng}(${label})`,
    ios: `maps://?ll=${lat},${lng}&q=${label}`,
    web: `https://uri.amap.com/marker?position=${lng},${lat}&name=${label}`,
  }
  const target = platform() === 'web' ? '_blank' : ''
  followLink(maps[platform()], { target })
}
