import { delay } from '@/common/utils/tasks'
import { localFile, type LocalFile } from '@/platform/files'
import { platform, PhoneError } from '@/platform/native'

/** Pixels a picture may be high; a longer page is drawn less finely, but stays readable. */
const HIGHEST = 5000
const COARSEST = 1.5
/** A full week keeps a slow phone busy for a while. */
const PATIENCE = 60_000

const edges = (name: string) => ['top', 'right', 'bottom', 'left'].map((edge) => name.replace('*', edge))
/**
 * What can be seen of a page that stands still. To copy all else that a browser knows of each element takes several times as
 * long.
 */
const VISIBLE = [
  ...['display', 'position', 'z-index', 'box-sizing', 'width', 'height', 'min-width', 'min-height', 'max-width', 'max-height'],
  ...['*', 'margin-*', 'padding-*', 'border-*-width', 'border-*-style', 'border-*-color'].flatMap(edges),
  ...['top-left', 'top-right', 'bottom-left', 'bottom-right'].map((corner) => `border-${corner}-radius`),
  ...['flex-direction', 'flex-wrap', 'flex-grow', 'flex-shrink', 'flex-basis', 'order', 'row-gap', 'column-gap'],
  ...['align-items', 'align-self', 'align-content', 'justify-items', 'justify-self', 'justify-content'],
  ...['grid-template-columns', 'grid-template-rows', 'grid-auto-flow', 'grid-auto-columns', 'grid-auto-rows'],
  ...['grid-column-start', 'grid-column-end', 'grid-row-start', 'grid-row-end'],
  ...['background-color', 'background-image', 'background-size', 'background-position-x', 'background-position-y'],
  ...['background-repeat', 'background-origin', 'background-clip', 'box-shadow', 'opacity', 'visibility', 'transform', 'zoom'],
  ...['transform-origin', 'filter', 'clip-path', 'overflow-x', 'overflow-y', 'object-fit', 'object-position', 'aspect-ratio'],
  ...['color', 'fill', 'stroke', 'stroke-width', 'stroke-linecap', 'stroke-linejoin', 'fill-rule'],
  ...['font-family', 'font-size', 'font-weight', 'font-style', 'font-variant-numeric', 'line-height', 'letter-spacing'],
  ...['text-align', 'text-indent', 'text-overflow', 'text-transform', 'text-decoration-line', 'vertical-align', 'writing-mode'],
  ...['white-space', 'white-space-collapse', 'text-wrap-mode', 'word-break', 'overflow-wrap', 'list-style-type'],
  ...['-webkit-line-clamp', '-webkit-box-orient', 'border-collapse', 'border-spacing'],
]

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
    return domToBlob(element, {
      scale: scaleOf(element.clientHeight),
      type: 'image/png',
      includeStyleProperties: VISIBLE,
      onCloneEachNode: keepClamp,
    })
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
