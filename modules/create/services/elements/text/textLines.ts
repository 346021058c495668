import type { CanvasElement } from '~/modules/create/services/page/element'
import { escapeMarkup } from '~/modules/create/services/paint/markup'
import { cleanHtml } from '~/shared/markup/cleanMarkup'

const blocks = new Set(['DIV', 'P', 'LI', 'H1', 'H2', 'H3', 'H4', 'H5', 'H6', 'UL', 'OL', 'BLOCKQUOTE'])

/** The markup of each line; a line ends with its block or at a line break. */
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
    if (node instanceof HTMLBRElement) {
      lines.push(open)
      open = ''
    } else if (node instanceof HTMLElement && blocks.has(node.tagName)) {
      close()
      lines.push(node.innerHTML.replace(/^<br\/?>$/, ''))
    } else open += node instanceof HTMLElement ? node.outerHTML : escapeMarkup(node.textContent ?? '')
  }
  close()
  return lines
}

export const hasMarkup = (text: string | undefined): text is string => !!text && /<[a-z!/]/i.test(text)

/** The lines of a text as safe markup. */
export function textLines({ richText, text, content }: CanvasElement): string[] {
  if (hasMarkup(richText)) return linesOfMarkup(richText)
  const plain =
    richText ?? text ?? (typeof content === 'string' ? content : (content ?? []).map((run) => run.text).join(''))
  return plain.split('\n').map(escapeMarkup)
}
