import { delay } from '@/common/utils/tasks'
import { localFile, type LocalFile } from '@/platform/files'
import { platform, PhoneError } from '@/platform/native'

/** Pixels a picture may be high; a longer page is drawn less finely, but stays readable. */
const HIGHEST = 5000
const COARSEST = 1.5
/** A full week keeps a slow phone busy for a while. */
const PATIENCE = 60_000

export function captureScale(height: number, finest = platform() === 'ios' ? 3 : 4) {
  const fitting = Math.floor((HIGHEST / height) * 10) / 10
  return Math.min(finest, Math.max(COARSEST, fitting))
}

/** Makes a picture of a part of the page, pictures on it included; it may lie beside the screen. */
export async function capture(
  element: HTMLElement,
  name: string,
  scaleOf: (height: number) => number = captureScale,
): Promise<LocalFile> {
  const draw = async () => {
    const { domToBlob } = await import('modern-screenshot')
    await Promise.allSettled([...element.querySelectorAll('img')].map(load))
    return domToBlob(element, { scale: scaleOf(element.clientHeight), type: 'image/png', onCloneEachNode: keepClamp })
  }
  const blob = await Promise.race([draw().catch(() => undefined), delay(PATIENCE)])
  if (!blob) throw new PhoneError('图片生成失败，请重试')
  return localFile(blob, name)
}

/** A browser gives another display for text that is cut after some lines, and the copy would lose its "…". */
function keepClamp(copy: Node) {
  if (copy instanceof HTMLElement && Number(copy.style.webkitLineClamp)) copy.style.display = '-webkit-box'
}

/** Lists leave out of sight what isn't near the screen. */
function load(picture: HTMLImageElement) {
  picture.loading = 'eager'
  return picture.decode()
}
