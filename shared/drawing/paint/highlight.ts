import { escapeMarkup } from '~/packages/core/escapeMarkup'

function highlightStyle(color: string, padding: number, radius: number): string {
  return [
    `background-color:${color}`,
    `padding:${padding}px ${padding * 2}px`,
    radius > 0 && `border-radius:${radius}px`,
    'box-decoration-break:clone',
    '-webkit-box-decoration-break:clone',
  ]
    .filter(Boolean)
    .map((declaration) => `${declaration};`)
    .join('')
}

function hasOwnBackground(node: Node, root: Node): boolean {
  for (let parent = node.parentElement; parent && parent !== root; parent = parent.parentElement) {
    const color = parent.style.backgroundColor
    if (color && color !== 'none' && color !== 'transparent') return true
  }
  return false
}

/** Paints behind each line of a text, except where its own markup has a colour behind it. */
export function applyTextHighlight(markup: string, color: string, padding = 2, radius = 0): string {
  const style = highlightStyle(color, padding, radius)
  if (!/<[a-z!/]/i.test(markup))
    return `<span style="${escapeMarkup(style)}display:inline;">${escapeMarkup(markup)}</span>`
  const root = new DOMParser().parseFromString(`<div>${markup}</div>`, 'text/html').body
  const texts = document.createNodeIterator(root, NodeFilter.SHOW_TEXT)
  const found: Node[] = []
  for (let text = texts.nextNode(); text; text = texts.nextNode()) found.push(text)
  for (const text of found) {
    if (!text.textContent || hasOwnBackground(text, root)) continue
    const span = root.ownerDocument.createElement('span')
    span.setAttribute('style', style)
    text.parentNode?.replaceChild(span, text)
    span.append(text)
  }
  return root.firstElementChild?.innerHTML ?? markup
}
