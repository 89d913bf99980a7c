import DOMPurify from 'dompurify'

/** Links leave the app's window alone, and inline styles can't cover the page. */
DOMPurify.addHook('afterSanitizeAttributes', (node) => {
  if (node instanceof HTMLAnchorElement) {
    node.target = '_blank'
    node.rel = 'noopener noreferrer'
  }
  if (node instanceof HTMLElement || node instanceof SVGElement) node.style.removeProperty('position')
})

export const sanitize = (html: string) =>
  DOMPurify.sanitize(html, { FORBID_TAGS: ['style', 'form', 'input', 'button', 'iframe'], FORBID_ATTR: ['id', 'class', 'name'] })
