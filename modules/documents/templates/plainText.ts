const blocks = 'h1, h2, h3, h4, h5, h6, p, ul, ol, table, blockquote, pre, hr'
const holders = 'div, header, footer, section, main, article, aside, form, figure, address'

/** What stands in a layout, as paragraphs one below the other. */
function flatten(parent: Element): Element[] {
  const found: Element[] = []
  let line: HTMLElement | undefined
  const close = () => {
    if (line && (line.textContent?.trim() || line.querySelector('img'))) found.push(line)
    line = undefined
  }
  for (const node of Array.from(parent.childNodes)) {
    if (node instanceof Element && node.matches(holders)) {
      close()
      found.push(...flatten(node))
    } else if (node instanceof Element && node.matches(blocks)) {
      close()
      for (const cell of node.querySelectorAll('td, th')) cell.replaceChildren(...flatten(cell))
      found.push(node)
    } else {
      line ??= parent.ownerDocument.createElement('p')
      // Words that stood apart stay apart.
      if (node instanceof HTMLElement && line.lastChild instanceof HTMLElement) line.append(' ')
      line.append(node)
    }
  }
  close()
  return found
}

/** Repeated rows begin and end between rows, where no text can stand: there the ends move into the row. */
export const endsIntoRows = (html: string): string =>
  html
    .replaceAll(/(\{\{#[^{}]+\}\})\s*(<tr[^>]*>\s*<t[dh][^>]*>(?:\s*<(?:p|div)[^>]*>)?)/g, '$2$1')
    .replaceAll(/((?:<\/(?:p|div)>\s*)?<\/t[dh]>\s*<\/tr>)\s*(\{\{\/[^{}]+\}\})/g, '$2$1')

/** The same back again, as templates for customers are filled. */
export const endsAroundRows = (html: string): string =>
  html.replaceAll(/<tr[^>]*>(?:(?!<\/tr>)[\s\S])*<\/tr>/g, (row) => {
    const [, before = '', begin = ''] =
      /^(<tr[^>]*>\s*<t[dh][^>]*>(?:\s*<(?:p|div)[^>]*>)?)(\{\{#[^{}]+\}\})/.exec(row) ?? []
    const [, end = '', after = ''] = /(\{\{\/[^{}]+\}\})((?:<\/(?:p|div)>\s*)?<\/t[dh]>\s*<\/tr>)$/.exec(row) ?? []
    if (!begin || !end || begin.slice(3) !== end.slice(3)) return row
    return `${begin}${before}${row.slice(before.length + begin.length, row.length - end.length - after.length)}${after}${end}`
  })

/** The words of a designed page, without all that only its layout needs. */
export function plainTextOf(html: string): string {
  const { body } = new DOMParser().parseFromString(endsIntoRows(html), 'text/html')
  for (const element of body.querySelectorAll('style, script, img[src*="{{"]')) element.remove()
  for (const element of body.querySelectorAll('[class], [style]')) {
    element.removeAttribute('class')
    element.removeAttribute('style')
  }
  return flatten(body)
    .map(({ outerHTML }) => outerHTML)
    .join('')
}
