import QRCode from 'qrcode'
import { svg } from './sample/svg'

/** A QR code as a picture address. */
export function qrPicture(text: string) {
  const { size, data } = QRCode.create(text).modules
  const dots = Array.from(data, (dot, index) => (dot ? `M${(index % size) + 2} ${Math.floor(index / size) + 2}h1v1h-1z` : ''))
  const side = size + 4
  return svg(
    300,
    300,
    `<rect width="300" height="300" fill="#fff"/><path transform="scale(${300 / side})" d="${dots.join('')}"/>`,
  )
}

/** The rubber stamp of a state. */
export const stampPicture = (text: string, color: string) =>
  svg(
    100,
    100,
    `<g transform="rotate(-18 50 50)" opacity=".8"><circle cx="50" cy="50" r="45" fill="none" stroke="${color}" stroke-width="3"/>
    <text x="50" y="58" text-anchor="middle" font-size="22" font-family="sans-serif" fill="${color}">${text}</text></g>`,
  )
