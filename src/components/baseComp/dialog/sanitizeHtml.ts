import DOMPurify from 'dompurify'
import { getNativePhoneApp } from '@/utils/phoneShell'

const sanitizerOptions = {
  ALLOWED_TAGS: [
    ...['a', 'b', 'big', 'br', 'code', 'del', 'em', 'font', 'i', 'ins', 's', 'small', 'span', 'strike', 'strong', 'sub', 'sup', 'u'],
    ...['article', 'blockquote', 'center', 'div', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6', 'hr', 'p', 'pre', 'section'],
    ...['dd', 'dl', 'dt', 'li', 'ol', 'ul'],
    ...['caption', 'col', 'colgroup', 'table', 'tbody', 'td', 'tfoot', 'th', 'thead', 'tr'],
  ],
  ALLOWED_ATTR: ['align', 'color', 'colspan', 'face', 'href', 'rowspan', 'size', 'start', 'style', 'valign'],
  ALLOW_ARIA_ATTR: false,
  ALLOW_DATA_ATTR: false,
}
const allowedCssProperties = /^(?:color|background-color|font-|text-|letter-spacing|line-height|vertical-align|white-space|margin-|padding-)/

const purify = DOMPurify(window)
purify.addHook('afterSanitizeAttributes', (element) => {
  if (element instanceof HTMLElement) {
    for (const property of [...element.style].filter(name => !allowedCssProperties.test(name)))
      element.style.removeProperty(property)
  }
  if (element.tagName !== 'A')
    return
  // Web links open in a new window. The native phone app has only one window, so links are removed there. Links to
  // anything but http and https addresses are always removed.
  if (!getNativePhoneApp() && /^https?:/i.test(element.getAttribute('href') ?? '')) {
    element.setAttribute('target', '_blank')
    element.setAttribute('rel', 'noopener')
  }
  else {
    element.removeAttribute('href')
  }
})

/**
 * Reduces HTML from the service to formatted text. Removes scripts, input fields, and styles that could cover the page.
 */
export const sanitizeHtml = (html: string): string => purify.sanitize(html, sanitizerOptions)
