import type { CanvasElement } from '~/shared/drawing/page/element'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { cleanHtml } from '~/shared/markup/cleanMarkup'

const blocks = new Set(['DIV', 'P', 'LI', 'H1', 'H2', 'H3', 'H4', 'H5', 'H6', 'UL', 'OL', 'BLOCKQUOTE'])

const isBlock = (node: Node | null) => node instanceof HTMLElement && blocks.has(node.tagName)

/** A piece of a line, cut where the text itself breaks. */
function piecesOf(node: ChildNode): string[] {
  const text = node.textContent ?? ''
  if (!(node instanceof HTMLElement)) return text.split('\n').map(escapeMarkup)
  if (!text.includes('\n') || node.childElementCount) return [node.outerHTML]
  return text.split('\n').map((part) => {
    const piece = node.cloneNode()
    piece.textContent = part
    return part && piece instanceof HTMLElement ? piece.outerHTML : ''
  })
}

/** The markup of each line; a line ends with its block, at a line break, or where its text breaks. */
function linesOfMarkup(markup: string): string[] {
  const template = document.createElement('template')
  template.innerHTML = cleanHtml(markup)
  const lines: string[] = []
  let open = ''
  const close = () => {
    if (open) lines.push(open)
    open = ''
  }
  for (const node of template.content.childNodes) {
    const isBetween = isBlock(node.previousSibling) || isBlock(node.nextSibling)
    if (node instanceof HTMLBRElement) {
      lines.push(open)
      open = ''
    } else if (node instanceof HTMLElement && isBlock(node)) {
      close()
      lines.push(node.innerHTML.replace(/^<br\/?>$/, ''))
    } else if (!(isBetween && !node.textContent?.trim())) {
      const [first = '', ...others] = piecesOf(node)
      open += first
      for (const next of others) {
        lines.push(open)
        open = next
      }
    }
  }
  close()
  return lines
}

/** Lines run to both edges, the last one of a paragraph excepted: an empty line follows it, or none. */
export function justifyWrappedLines(markup: string): string {
  const template = document.createElement('template')
  template.innerHTML = cleanHtml(markup)
  // Blocks may have spaces of their own, which lines alone don't.
  if (!Array.from(template.content.childNodes).every(isBlock)) {
    const lines = linesOfMarkup(markup)
    template.innerHTML = lines.map((line) => `<div>${line || '<br>'}</div>`).join('')
  }
  for (const line of template.content.children) {
    if (!(line instanceof HTMLElement) || line.style.textAlignLast) continue
    if (line.textContent?.trim() && line.nextElementSibling?.textContent?.trim()) line.style.textAlignLast = 'justify'
  }
  return template.innerHTML
}

export const hasMarkup = (text: string | undefined): text is string => !!text && /<[a-z!/]/i.test(text)

/** The lines of a text as safe markup. */
export function textLines({ richText, text, content }: CanvasElement): string[] {
  if (hasMarkup(richText)) return linesOfMarkup(richText)
  const plain =
    richText ?? text ?? (typeof content === 'string' ? content : (content ?? []).map((run) => run.text).join(''))
  return plain.split('\n').map(escapeMarkup)
}

/** What markup says in plain words, line by line. */
export function plainLines(element: CanvasElement): string {
  const template = document.createElement('template')
  return textLines(element)
    .map((line) => {
      template.innerHTML = line
      return template.content.textContent ?? ''
    })
    .join('\n')
}
