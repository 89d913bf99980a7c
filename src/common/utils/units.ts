/** One rpx in px: 750 of them span the phone frame, which is narrower than a wide window. */
const pixelsPerRpx = () => (document.getElementById('app')?.getBoundingClientRect().width || innerWidth) / 750

/**
 * Converts sizes for canvases and charts; styles write rpx themselves. With a target it gives a number, else it turns
 * "20rpx" into px and "20px" into rpx.
 */
export function turnUnit(value: number | string, target: 'px' | 'rpx'): number
export function turnUnit(value: string): string
export function turnUnit(value: number | string, target?: 'px' | 'rpx') {
  const size = parseInt(String(value), 10)
  if (target === 'px') return size * pixelsPerRpx()
  if (target === 'rpx') return size / pixelsPerRpx()
  const isRpx = String(value).includes('rpx')
  return isRpx ? `${size * pixelsPerRpx()}px` : `${size / pixelsPerRpx()}rpx`
}
