import createPurifier, { type DOMPurify } from 'dompurify'
import { scopedRules, withoutOutsideAddresses } from './cleanStyle'

// Purifiers of their own, as rules added for one kind of markup would hold for the other too.
let textPurifier: DOMPurify | undefined
let drawingPurifier: DOMPurify | undefined
let pagePurifier: DOMPurify | undefined
let mailPurifier: DOMPurify | undefined

function purifierOfTexts(): DOMPurify {
  const purifier = createPurifier(window)
  purifier.addHook('afterSanitizeAttributes', (node) => {
    const style = node.getAttribute('style')
    if (style) node.setAttribute('style', withoutOutsideAddresses(style))
    if (node.nodeName !== 'A' || !node.hasAttribute('href')) return
    node.setAttribute('target', '_blank')
    node.setAttribute('rel', 'noopener noreferrer')
  })
  return purifier
}

const textRules = {
  USE_PROFILES: { html: true },
  // The widths of the columns below a cell of a table.
  ADD_ATTR: ['colwidth'],
  // Numbers, which are no addresses: without this they would have to begin like one.
  ADD_URI_SAFE_ATTR: ['colspan', 'rowspan', 'colwidth', 'width', 'height', 'start'],
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'textarea', 'select'],
  ALLOWED_URI_REGEXP: /^(?:https?:|mailto:|tel:|data:image\/|\/|#)/i,
}

/** Text with markup from outside, safe to be shown. Links open beside the page. */
export function cleanHtml(markup: string): string {
  textPurifier ??= purifierOfTexts()
  return textPurifier.sanitize(markup, textRules)
}

function purifierOfMail(): DOMPurify {
  const purifier = purifierOfTexts()
  purifier.addHook('afterSanitizeAttributes', (node) => {
    for (const name of ['href', 'src', 'background']) {
      if (!/^(https?|mailto|tel):/i.test(node.getAttribute(name) ?? '')) node.removeAttribute(name)
    }
  })
  return purifier
}

/** Markup for a mail that goes out: its links and pictures lead to the web, to mail and to telephones only. */
export function cleanMailHtml(markup: string): string {
  mailPurifier ??= purifierOfMail()
  return mailPurifier.sanitize(markup, textRules)
}

/** A whole page from outside, with its forms and buttons, to be drawn in a frame where nothing runs. */
export function cleanPageMarkup(markup: string): string {
  pagePurifier ??= createPurifier(window)
  return pagePurifier.sanitize(markup, { USE_PROFILES: { html: true, svg: true } })
}

const isOwnPart = (target: string) => /^\s*(#|data:image\/(?!svg))/i.test(target)

function purifierOfDrawings(): DOMPurify {
  const purifier = createPurifier(window)
  purifier.addHook('afterSanitizeAttributes', (node) => {
    for (const { name, value } of Array.from(node.attributes)) {
      if (/^(xlink:)?href$/i.test(name) && !isOwnPart(value)) node.removeAttribute(name)
      else if (/url\(/i.test(value)) node.setAttribute(name, withoutOutsideAddresses(value))
    }
  })
  return purifier
}

/** One sheet at the top: a rule holds within the element around its sheet, and many programs write theirs into `defs`. */
function gatherStyles(drawing: Element): void {
  const sheets = Array.from(drawing.querySelectorAll('style'))
  const rules = sheets.map((sheet) => scopedRules(sheet.textContent ?? '')).join('\n')
  for (const sheet of sheets) sheet.remove()
  if (!rules.trim()) return
  const sheet = document.createElementNS('http://www.w3.org/2000/svg', 'style')
  sheet.textContent = rules
  drawing.prepend(sheet)
}

/** A drawing from outside, whole or in parts: no scripts, no embedded pages, nothing fetched from other addresses. */
export function cleanSvg(markup: string): string {
  drawingPurifier ??= purifierOfDrawings()
  const isWhole = /<svg[\s>]/i.test(markup)
  const body = drawingPurifier.sanitize(isWhole ? markup : `<svg>${markup}</svg>`, {
    USE_PROFILES: { svg: true, svgFilters: true },
    ADD_TAGS: ['use'],
    FORBID_TAGS: ['a', 'animate', 'animateTransform', 'animateMotion', 'set'],
    RETURN_DOM: true,
  })
  const drawing = body?.querySelector('svg')
  if (!drawing) return ''
  gatherStyles(drawing)
  return isWhole ? drawing.outerHTML : drawing.innerHTML
}

let documentPurifier: DOMPurify | undefined

/** What both kinds of documents may hold. */
const layout =
  'table tr td th tbody thead tfoot p br strong em b i u a img div span h1 h2 h3 h4 h5 h6 ul ol li hr blockquote style small'.split(
    ' ',
  )
const layoutAttributes =
  'href src alt class style colspan rowspan width height align border cellpadding cellspacing target bgcolor valign'.split(
    ' ',
  )

function cleanDocument(html: string, tags: string[], attributes: string[]): string {
  if (!documentPurifier) {
    documentPurifier = createPurifier(window)
    // Pictures that stand in their own address would pass otherwise.
    documentPurifier.addHook('afterSanitizeAttributes', (node) => {
      if (/^\s*data:/i.test(node.getAttribute('src') ?? '')) node.removeAttribute('src')
    })
  }
  return documentPurifier.sanitize(html, {
    ALLOWED_TAGS: [...layout, ...tags],
    ALLOWED_ATTR: [...layoutAttributes, ...attributes],
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
    ALLOWED_URI_REGEXP: /^(?:(?:https?|ftps?|mailto|tel|callto|sms|cid|xmpp):|[^a-z]|[a-z+.-]+(?:[^a-z+.\-:]|$))/i,
    // A style sheet at the beginning would be lost.
    FORCE_BODY: true,
  })
}

/** A business document with its styles. Show it in a frame: these would reach whatever stands beside it. */
export const sanitizeDocumentHtml = (html: string): string =>
  cleanDocument(html, ['section', 'header', 'footer', 'article', 'pre', 'code'], ['id'])
