import { MAIN_URL } from '@/common/request/base'
import { sanitize } from '@/common/components/safe-html/sanitize'

const BOXES = 'div, section, article, center'
const BLOCKS = `p, ${BOXES}, h1, h2, h3, h4, h5, h6, ul, ol, li, table, blockquote, pre, hr, video`
const FONT_SIZES = ['', 'x-small', 'small', 'medium', 'large', 'x-large', 'xx-large', 'xxx-large']

/** Text from anywhere as this editor reads it: harmless, and in the words of today where an older editor wrote it. */
export function readHtml(html: string) {
  const { body } = new DOMParser().parseFromString(sanitize(html), 'text/html')
  /** Tables stay as they are. */
  const all = (selector: string) => [...body.querySelectorAll<HTMLElement>(`:is(${selector}):not(table *)`)]

  for (const font of all('font')) {
    const { style } = rename(font, 'span')
    style.color ||= font.getAttribute('color') ?? ''
    style.fontFamily ||= font.getAttribute('face') ?? ''
    style.fontSize ||= FONT_SIZES[Number(font.getAttribute('size'))] ?? ''
  }
  for (const element of all('center, [align]')) element.style.textAlign ||= element.getAttribute('align') ?? 'center'
  // The innermost first: what a box says goes for the lines in it that say nothing.
  for (const box of all(BOXES).reverse()) {
    const inside = box.querySelectorAll<HTMLElement>(BLOCKS)
    for (const block of inside) block.style.textAlign ||= box.style.textAlign
    if (!inside.length) rename(box, 'p')
  }
  // Browsers don't show a break at the end of a line, and keep an empty line open with it.
  for (const lineBreak of all('br')) if (!lineBreak.nextSibling && lineBreak.parentElement?.matches(BLOCKS)) lineBreak.remove()
  // There is always a line to go on with.
  if (body.lastElementChild?.tagName !== 'P') body.append(document.createElement('p'))
  return body.innerHTML
}

function rename(element: HTMLElement, tag: string) {
  const renamed = document.createElement(tag)
  renamed.style.cssText = element.style.cssText
  renamed.append(...element.childNodes)
  element.replaceWith(renamed)
  return renamed
}

/** Text as it is stored: without empty lines at its end, and with the service's pictures by their path, as in records. */
export const writeHtml = (html: string) =>
  html
    .replace(/(<p[^>]*><\/p>)+$/, '')
    .replace(/(<p[^>]*>)(?=<\/p>)/g, '$1<br>')
    .replaceAll(`src="${MAIN_URL}`, 'src="')
