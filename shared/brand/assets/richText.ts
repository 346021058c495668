import type { TextBlock, TextRun } from '~/packages/core/brand/savedText'
import { safeLinkOrContact } from '~/shared/ui/safeLink'

const escaped = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;')

function runToHtml({ text, bold, italic, link }: TextRun): string {
  const address = safeLinkOrContact(link)
  let html = escaped(text)
  if (bold) html = `<strong>${html}</strong>`
  if (italic) html = `<em>${html}</em>`
  if (!address) return html
  const style = 'color: hsl(var(--primary)); text-decoration: underline'
  return `<a href="${escaped(address).replace(/"/g, '&quot;')}" style="${style}">${html}</a>`
}

/** A saved text as markup. Where a link leads is decided here, whoever wrote it. */
export const richTextToHtml = (blocks: TextBlock[]): string =>
  blocks
    .map(({ children }) =>
      children.some(({ text }) => text) ? `<p>${children.map(runToHtml).join('')}</p>` : '<p><br></p>',
    )
    .join('')

type Marks = Omit<TextRun, 'text'>

function runsIn(node: Node, marks: Marks): TextRun[] {
  if (node.nodeType === Node.TEXT_NODE) return node.textContent ? [{ text: node.textContent, ...marks }] : []
  if (!(node instanceof HTMLElement)) return []
  if (node.matches('br')) return [{ text: '\n', ...marks }]
  const own: Marks = {
    ...marks,
    ...(node.matches('strong, b') && { bold: true }),
    ...(node.matches('em, i') && { italic: true }),
    ...(node.matches('a[href]') && { link: node.getAttribute('href') ?? undefined }),
  }
  return [...node.childNodes].flatMap((child) => runsIn(child, own))
}

/** The paragraphs of markup that was written in a text field. */
export function blocksOfHtml(html: string): TextBlock[] {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  return [...body.children].map((paragraph) => {
    const runs = runsIn(paragraph, {})
    // The only line break of an empty paragraph gives it its height.
    return { children: runs.length === 1 && runs[0]?.text === '\n' ? [{ text: '' }] : runs }
  })
}
