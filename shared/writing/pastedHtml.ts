import { cleanHtml } from '~/shared/markup/cleanMarkup'

/** What of a style says something about the text, and not about the program that it comes from. */
const keptStyles = [
  'color',
  'background-color',
  'font-family',
  'font-size',
  'font-style',
  'font-weight',
  'text-align',
  'text-decoration-line',
  'vertical-align',
]
const emphasis: Record<string, (style: CSSStyleDeclaration) => boolean> = {
  strong: ({ fontWeight }) => fontWeight === 'bold' || Number(fontWeight) >= 600,
  em: ({ fontStyle }) => fontStyle === 'italic',
  u: ({ textDecoration, textDecorationLine }) => /underline/.test(`${textDecoration} ${textDecorationLine}`),
  s: ({ textDecoration, textDecorationLine }) => /line-through/.test(`${textDecoration} ${textDecorationLine}`),
}

function unwrap(element: Element): void {
  element.replaceWith(...element.childNodes)
}

/** Word processors write lists as paragraphs that begin with a drawn marker. */
function gatherLists(body: HTMLElement): void {
  let list: { tag: string; element: HTMLElement } | undefined
  for (const line of body.querySelectorAll<HTMLElement>('p[data-list-level]')) {
    const marker = line.querySelector('[data-list-marker]')
    const tag = /[\p{L}\d]/u.test(marker?.textContent ?? '') ? 'ol' : 'ul'
    marker?.remove()
    if (list?.tag !== tag || list.element.nextElementSibling !== line) {
      list = { tag, element: body.ownerDocument.createElement(tag) }
      line.before(list.element)
    }
    const item = body.ownerDocument.createElement('li')
    const level = Number(line.dataset.listLevel) - 1
    if (level > 0) item.dataset.listLevel = String(Math.min(level, 8))
    item.append(line)
    list.element.append(item)
    delete line.dataset.listLevel
  }
}

function tidyStyle(element: HTMLElement): void {
  const { style } = element
  const listLevel = /mso-list:[^;]*\blevel(\d)/i.exec(element.getAttribute('style') ?? '')?.[1]
  if (listLevel && element.localName === 'p') element.dataset.listLevel = listLevel
  if (/mso-list:\s*ignore/i.test(element.getAttribute('style') ?? '')) element.dataset.listMarker = ''
  const kept = keptStyles.flatMap((name) => {
    const value = style.getPropertyValue(name)
    const isUsual = /^(normal|initial|inherit|start|none|baseline|transparent|windowtext|auto)$/i.test(value)
    return value && !isUsual ? [`${name}: ${value}`] : []
  })
  if (kept.length) element.setAttribute('style', kept.join('; '))
  else element.removeAttribute('style')
}

/** Text from other programs: what it says and how it is set off stays, what only its program needs goes. */
export function plainPastedHtml(html: string): string {
  const { body } = new DOMParser().parseFromString(
    html.replace(/<!--.*?-->|<!\[(?:if|endif)[^>]*>/gis, ''),
    'text/html',
  )
  for (const element of body.querySelectorAll('style, script, meta, link, title, xml')) element.remove()
  for (const element of body.querySelectorAll<HTMLElement>('*')) {
    // A wrapper that only says what is usual: one program wraps all it copies into a "b" that is not bold.
    const isBare = element.tagName.includes(':') || (element.localName === 'b' && element.style.fontWeight === 'normal')
    if (isBare) {
      unwrap(element)
      continue
    }
    if (element.localName === 'span') {
      for (const [tag, isSet] of Object.entries(emphasis)) {
        if (!isSet(element.style)) continue
        const set = body.ownerDocument.createElement(tag)
        set.append(...element.childNodes)
        element.append(set)
      }
    }
    tidyStyle(element)
    for (const name of ['class', 'id', 'lang', 'dir', 'width', 'height']) {
      if (element.localName !== 'img' || name === 'class' || name === 'id') element.removeAttribute(name)
    }
  }
  gatherLists(body)
  return body.innerHTML.trim()
}

/** What was pasted, safe and plain. Text that was copied within this application keeps all of its own attributes. */
export const cleanPastedHtml = (html: string): string =>
  cleanHtml(html.includes('data-pm-slice') ? html : plainPastedHtml(html))
