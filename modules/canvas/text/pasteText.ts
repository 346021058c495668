/*
 * Turns copied HTML or text into lines of nodes and puts them in place of the selection. HTML is
 * cleaned, stripped to a few styles and cut at blocks and line breaks; text is cut at its line
 * ends. A single line without a list goes in at the caret, while several lines, or a list, split
 * the line there and carry its rest behind the last one. A caret behind the pasted words becomes
 * the new selection.
 */
import { cleanPastedHtml } from '~/shared/writing/pastedHtml'
import { blockLines } from '~/shared/drawing/elements/text/textLinesField'
import { tagsToSpans } from '~/shared/drawing/elements/text/styleSpans'
import { isBlock } from '~/shared/drawing/elements/text/textPlaces'

const kept = ['font-weight', 'font-style', 'text-decoration-line']
const headings = /^H[1-6]$/

type Line = { nodes: Node[]; list?: string; level: number }

/** What a page from elsewhere says, in lines: emphasis, links and lists stay, sizes, colours and fonts don't. */
function linesOfPage(html: string, isPlain: boolean): Line[] {
  const template = document.createElement('template')
  template.innerHTML = cleanPastedHtml(html)
  // Made bold before the tags become spans, so that the weight of a heading is among the styles
  // read below.
  for (const heading of template.content.querySelectorAll<HTMLElement>('h1, h2, h3, h4, h5, h6')) {
    if (headings.test(heading.tagName)) heading.innerHTML = `<b>${heading.innerHTML}</b>`
  }
  tagsToSpans(template.content)
  for (const node of template.content.querySelectorAll<HTMLElement>('*')) {
    // Read before the attributes go, since removing `style` would empty them. For a plain paste
    // nothing is read, and only `href` is left.
    const styles = (isPlain ? [] : kept).map((name) => [name, node.style.getPropertyValue(name)] as const)
    for (const { name } of Array.from(node.attributes)) if (name !== 'href') node.removeAttribute(name)
    if (node.tagName === 'SPAN') for (const [name, value] of styles) if (value) node.style.setProperty(name, value)
  }
  const lines: Line[] = []
  // The line that still takes inline nodes. While it is undefined, the next words begin a new one,
  // and white space between blocks begins none.
  let open: Line | undefined
  const visit = (parent: Node, place: Omit<Line, 'nodes'>) => {
    for (const node of Array.from(parent.childNodes)) {
      if (node instanceof HTMLElement && /^(UL|OL)$/.test(node.tagName)) {
        open = undefined
        // A list outside others has level 0, one within its item level 1.
        visit(node, { list: node.tagName === 'OL' ? 'ordered' : 'bullet', level: place.list ? place.level + 1 : 0 })
        open = undefined
      } else if (isBlock(node) || (node instanceof HTMLElement && node.querySelector('p, div, li, ul, ol, table'))) {
        open = undefined
        visit(node, place)
        open = undefined
      } else if (node instanceof HTMLBRElement) open = undefined
      else if (open || node.textContent?.trim()) {
        if (!open) lines.push((open = { nodes: [], ...place }))
        if (node instanceof Text) node.data = node.data.replace(/\s+/g, ' ')
        open.nodes.push(node)
      }
    }
  }
  visit(template.content, { level: 0 })
  for (const { nodes } of lines) {
    const last = nodes.at(-1)
    if (last instanceof Text) last.data = last.data.trimEnd()
  }
  return lines
}

function linesOfText(text: string): Line[] {
  return text.split(/\r?\n/).map((line) => ({ nodes: [document.createTextNode(line)], level: 0 }))
}

type Copied = {
  html?: string
  text: string
  /** Its words take the look of those around them. */
  isPlain?: boolean
}

/** Puts what was copied in the place of what is marked. */
export function pasteText(root: HTMLElement, { html, text, isPlain = false }: Copied): void {
  const selection = getSelection()
  if (!selection?.rangeCount) return
  const lines = html ? linesOfPage(html, isPlain) : linesOfText(text)
  // HTML without any words falls back to the text, which gives at least one line even when empty.
  if (!lines.length) lines.push(...linesOfText(text))
  const range = selection.getRangeAt(0)
  range.deleteContents()
  const [first, ...others] = lines
  if (others.length || first?.list) {
    const mark = document.createElement('span')
    range.insertNode(mark)
    const at = blockLines(root).find((line) => line.contains(mark))
    const after = document.createRange()
    after.setStartAfter(mark)
    if (at?.lastChild) after.setEndAfter(at.lastChild)
    // With the caret in ab|cd and the lines X and Y pasted, cd waits here; the result is abX and
    // Ycd.
    const rest = after.extractContents()
    mark.remove()
    let last = at
    for (const [index, { nodes, list, level }] of lines.entries()) {
      const isHere = index === 0 && last
      const line = isHere ? last! : document.createElement('div')
      if (!isHere) last?.after(line)
      if (list) Object.assign(line.dataset, { list, level: String(level) })
      line.querySelector('br:only-child')?.remove()
      line.append(...nodes)
      last = line
    }
    // Set before the rest is appended, so that the caret stays between the pasted words and the
    // rest.
    range.selectNodeContents(last ?? root)
    range.collapse(false)
    last?.append(rest)
    for (const line of blockLines(root)) if (!line.textContent && !line.querySelector('br')) line.innerHTML = '<br>'
  } else {
    const piece = document.createDocumentFragment()
    piece.append(...(first?.nodes ?? []))
    // Taken now, because inserting the fragment empties it.
    const end = piece.lastChild
    range.insertNode(piece)
    if (end) range.setStartAfter(end)
    range.collapse(true)
  }
  selection.removeAllRanges()
  selection.addRange(range)
}
