import { alignTabs } from '~/shared/writing/document/alignTabs'
import { withSides } from '~/shared/writing/document/blockSides'
import { textRules } from '~/shared/writing/document/textStyles'
import { cleanHtml } from '~/shared/markup/cleanMarkup'

/** How a written agreement looks while fields are placed in it, and on the pages that people sign. */
export const agreementStyles = textRules('.agreement-text')

/** Its text, safe to be shown. Tables keep their columns, but fit any paper: nothing of them may be cut off. */
export function agreementText(html: string): string {
  const { body } = new DOMParser().parseFromString(withSides(alignTabs(cleanHtml(html))), 'text/html')
  for (const table of body.querySelectorAll('table')) {
    const columns = Array.from(table.querySelectorAll<HTMLElement>(':scope > colgroup > col'))
    const widths = columns.map(({ style }) => (style.width.endsWith('px') ? Number.parseFloat(style.width) : 0))
    if (widths.length === 0 || widths.includes(0)) continue
    const sum = widths.reduce((one, other) => one + other, 0)
    for (const [index, column] of columns.entries()) column.style.width = `${((widths[index] ?? 0) / sum) * 100}%`
    table.style.cssText = `width: min(${sum}px, 100%)`
  }
  return body.innerHTML
}
