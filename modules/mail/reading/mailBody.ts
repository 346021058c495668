import createPurifier, { type DOMPurify } from 'dompurify'
import { withoutQuote } from '~/packages/core/mail/withoutQuote'
import { linkedText } from '~/packages/core/markup/linkedText'
import { backendAddress } from '~/packages/db/backendSettings'
import { withoutOutsideAddresses } from '~/shared/markup/cleanStyle'

/** All pictures, none, or those that the mail itself brings and not what it quotes. */
export type ShownFrom = boolean | 'own'

export type MailPictures = {
  /** Whether pictures may be fetched from others, who then know that the mail was opened. */
  areShown: ShownFrom
  /** Where the pictures lie that came along, by the names that the text has for them. */
  own: Record<string, string>
}

let purifier: DOMPurify | undefined
let pictures: MailPictures = { areShown: false, own: {} }

const isWhole = (address: string) => /^\s*(https?:|mailto:|tel:|cid:|data:image\/|#|\/\/)/i.test(address)
const isOutside = (address: string) => /^\s*(https?:)?\/\//i.test(address)
const hasOutside = (css: string) => /@import|url\(\s*['"]?\s*(https?:)?\/\//i.test(css)

/** An empty picture of the same size holds the place of one that waits, so that the rest of the mail does not move. */
function keepRoom(picture: Element): void {
  const [width, height] = ['width', 'height'].map((name) => Number(picture.getAttribute(name)))
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"/>`
  if (width && height) picture.setAttribute('src', `data:image/svg+xml,${encodeURIComponent(drawing)}`)
  else picture.removeAttribute('src')
}

/** Runs over each element once its attributes are clean. Pictures of others are held back, and marked. */
function mailSanitizerHook(node: Element): void {
  const { own } = pictures
  const areShown = pictures.areShown === 'own' ? !node.closest('[data-quoted]') : pictures.areShown
  const style = node.getAttribute('style') ?? ''
  for (const name of ['href', 'src', 'background']) {
    // A path without a host would lead to this application.
    if (node.hasAttribute(name) && !isWhole(node.getAttribute(name) ?? '')) node.removeAttribute(name)
  }
  if (node.nodeName === 'A') {
    node.setAttribute('target', '_blank')
    node.setAttribute('rel', 'noopener noreferrer')
  }
  if (!areShown && hasOutside(style)) {
    node.setAttribute('data-blocked-bg', '1')
    node.setAttribute('style', withoutOutsideAddresses(style))
  }
  if (!areShown && isOutside(node.getAttribute('background') ?? '')) {
    node.setAttribute('data-blocked-bg', '1')
    node.removeAttribute('background')
  }
  if (node.nodeName === 'STYLE' && !areShown && hasOutside(node.textContent ?? '')) {
    node.setAttribute('data-blocked-bg', '1')
    node.textContent = withoutOutsideAddresses(node.textContent ?? '')
  }
  if (!areShown && node.hasAttribute('srcset')) {
    node.setAttribute('data-blocked-src', node.getAttribute('src') ?? '')
    node.removeAttribute('srcset')
  }
  if (node.nodeName !== 'IMG') return
  const source = node.getAttribute('src') ?? ''
  if (/^cid:/i.test(source)) {
    const address = own[source.slice('cid:'.length)]
    if (address) node.setAttribute('src', address)
    else {
      node.removeAttribute('src')
      node.setAttribute('alt', node.getAttribute('alt') ?? '')
      node.setAttribute('data-cid-unresolved', source)
    }
  } else if (!areShown && isOutside(source)) {
    node.setAttribute('data-blocked-src', source)
    keepRoom(node)
  }
  node.setAttribute('loading', 'lazy')
  node.setAttribute('referrerpolicy', 'no-referrer')
  const ownStyle = node.getAttribute('style') ?? ''
  if (!/max-width/i.test(ownStyle)) {
    node.setAttribute('style', [ownStyle.replace(/;\s*$/, ''), 'max-width:100%;height:auto'].filter(Boolean).join(';'))
  }
}

const rules = {
  WHOLE_DOCUMENT: true,
  USE_PROFILES: { html: true },
  ADD_TAGS: ['style'],
  ADD_ATTR: ['target', 'background'],
  FORBID_TAGS: ['form', 'input', 'button', 'textarea', 'select', 'audio', 'video', 'source', 'track'],
  // Also holds for attributes without an address, such as a width.
  ALLOWED_URI_REGEXP: /^(?:(?:https?|mailto|tel|cid):|data:image\/|[^a-z]|[a-z+.-]+(?:[^a-z+.\-:]|$))/i,
}

/** A mail as it may be drawn in its frame, and whether something of it is held back. */
export function cleanMail(html: string, shown: MailPictures): { html: string; hasBlocked: boolean } {
  if (!purifier) {
    purifier = createPurifier(window)
    purifier.addHook('afterSanitizeAttributes', mailSanitizerHook)
  }
  pictures = shown
  const clean = purifier.sanitize(html, rules)
  return { html: clean, hasBlocked: /data-blocked-(src|bg)=/.test(clean) }
}

/** A mail that has no markup, with its lines and links. */
export function plainMailHtml(text: string): string {
  const own = withoutQuote(text)
  const quote = text.trim().slice(own.length).trim()
  // Below a line of dashes, or the head of another mail, may stand what this one forwards.
  const isCited = /^(?:.*\n){0,3}>/.test(quote) && !quote.startsWith('---')
  const inside = isCited
    ? `${linkedText(own)}<blockquote type="cite">${linkedText(quote)}</blockquote>`
    : linkedText(text)
  return `<div style="white-space:pre-wrap">${inside}</div>`
}

/** What a mail quotes of the one before stands in the conversation already, and opens with a click. */
function foldQuote(page: Document, label: string): void {
  const cited = page.querySelector('blockquote[type="cite"], blockquote.gmail_quote')
  const around = cited?.closest('[data-quoted="reply"]') ?? cited?.parentElement
  // With the line that says who wrote it. What is forwarded has such a frame, too, and stays open.
  const quote = around?.matches('[data-quoted="reply"], .gmail_quote') ? around : cited
  if (!quote || !page.body.textContent?.replace(quote.textContent ?? '', '').trim()) return
  const folded = page.createElement('details')
  const summary = page.createElement('summary')
  summary.textContent = label
  quote.replaceWith(folded)
  folded.append(summary, quote)
}

/** The document of the frame. Whatever the cleaning has missed, its policy holds back. */
export function frameDocument(clean: string, areShown: ShownFrom, quoteLabel: string): string {
  const own = `${location.origin} ${backendAddress} data:`
  const policy = [
    `default-src 'none'`,
    `style-src 'unsafe-inline'`,
    `font-src ${location.origin}`,
    `img-src ${own}${areShown ? ' https: http:' : ''}`,
  ].join('; ')
  const look = `@font-face{font-family:"Golos Text";src:url("${location.origin}/fonts/golos-text-400.woff2") format("woff2")}
:root{color-scheme:light;overflow:auto hidden}html,body{height:auto!important;min-height:0!important}body{margin:0;display:flow-root;overflow-wrap:anywhere;background:#fff;color:#121a2b;font:14px/22px "Golos Text",Arial,sans-serif}
p{margin:0 0 12px}a{color:#2843dc}blockquote{margin:12px 0;padding-inline-start:12px;border-inline-start:2px solid #e3e2de;color:#535a6a}
summary{width:fit-content;margin:12px 0 0;padding:0 8px;border-radius:8px;background:#f1f1ee;color:#535a6a;cursor:pointer;font-size:12px}img{border:0}img[data-blocked-src]{background:#e9e7e1}table{max-width:100%}pre{white-space:pre-wrap}`
  const page = new DOMParser().parseFromString(clean, 'text/html')
  const head = page.createElement('head')
  head.innerHTML = `<meta http-equiv="Content-Security-Policy" content="${policy}"><meta name="referrer" content="no-referrer"><style>${look}</style>`
  page.head.prepend(...head.childNodes)
  foldQuote(page, quoteLabel)
  if (!page.documentElement.dir && !page.body.dir) page.body.dir = 'auto'
  return `<!doctype html>${page.documentElement.outerHTML}`
}

/** The markup of a mail as part of another one, with its pictures. */
export function forwardedHtml(html: string, pictureNames: string[]): string {
  const own = Object.fromEntries(pictureNames.map((name) => [name, `cid:${name}`]))
  const page = new DOMParser().parseFromString(cleanMail(html, { areShown: true, own }).html, 'text/html')
  return page.body.innerHTML
}
