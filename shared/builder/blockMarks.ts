const tags = /(<!--[^]*?-->|<style[^>]*>[^]*?<\/style>|<[^>]*>)/i
const blocks = /\{\{\s*[#/][^{}]*\}\}/g
const mark = 'block-mark'

/** Within a table the browser throws text out that stands in no cell. */
const inTable = /^<(table|thead|tbody|tfoot|\/thead|\/tbody|\/tfoot|\/tr)\b/i
const inRow = /^<(tr|\/td|\/th)\b/i

/** Puts the beginnings and ends of blocks, such as {{#items}}, into elements, so that a builder keeps them in their place. */
export function markBlocks(template: string): string {
  let last = ''
  return template
    .split(tags)
    .map((part, index) => {
      if (index % 2 === 1) {
        last = part
        return part
      }
      return part.replace(blocks, (token) => {
        if (inTable.test(last)) return `<tr class="${mark}"><td>${token}</td></tr>`
        return inRow.test(last) ? `<td class="${mark}">${token}</td>` : `<span class="${mark}">${token}</span>`
      })
    })
    .join('')
}

const marked = [
  new RegExp(`<tr[^>]*class="${mark}"[^>]*>\\s*<td[^>]*>([^<]*)</td>\\s*</tr>`, 'g'),
  new RegExp(`<(?:td|span)[^>]*class="${mark}"[^>]*>([^<]*)</(?:td|span)>`, 'g'),
]

/** Takes the elements away again. */
export const unmarkBlocks = (markup: string): string =>
  marked.reduce((text, pattern) => text.replace(pattern, '$1'), markup)
