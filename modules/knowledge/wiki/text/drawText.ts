import { safeLinkOrContact } from '~/shared/ui/safeLink'
import { formatted, type FormattedText, isMention, type Mark, type MarkKind } from './formattedText'

const tags: Record<MarkKind, string> = {
  bold: 'strong',
  italic: 'em',
  underline: 'u',
  strikethrough: 's',
  code: 'code',
  link: 'a',
  page: 'a',
  person: 'span',
  group: 'span',
}
const link = 'text-primary-text underline decoration-primary-text/40 underline-offset-3 hover:decoration-current'
const mention = 'rounded-xs bg-primary-soft px-0.5 text-primary-text'
const looks: Partial<Record<MarkKind, string>> = {
  bold: 'font-semibold',
  code: 'rounded-xs bg-muted px-1 py-0.5 font-mono text-[0.9em]',
  link,
  page: `font-medium ${link}`,
  person: mention,
  group: mention,
}
const kindOf = (element: Element): MarkKind | undefined => {
  const { kind } = (element as HTMLElement).dataset
  return kind === undefined ? undefined : (Object.keys(tags) as MarkKind[]).find((one) => one === kind)
}

function elementOf(document: Document, { kind, link: target }: Mark): HTMLElement {
  const element = document.createElement(tags[kind])
  element.dataset.kind = kind
  element.className = looks[kind] ?? ''
  if (target !== undefined) element.dataset.link = target
  if (kind === 'page') element.setAttribute('href', `/knowledge/${target}`)
  const address = kind === 'link' ? safeLinkOrContact(target) : undefined
  if (address) {
    element.setAttribute('href', address)
    element.setAttribute('target', '_blank')
    element.setAttribute('rel', 'noopener noreferrer')
  }
  return element
}

/** Shows formatted text in an element. What is stored never becomes markup. */
export function drawText(element: HTMLElement, { text, marks = [] }: FormattedText): void {
  const document = element.ownerDocument
  const edges = [...new Set([0, text.length, ...marks.flatMap(({ from, to }) => [from, to])])].toSorted((a, b) => a - b)
  const parts = edges.slice(0, -1).map((from, index): Node => {
    const to = edges[index + 1] ?? text.length
    const here = marks.filter((mark) => mark.from <= from && mark.to >= to)
    return here.reduceRight<Node>(
      (inner, mark) => {
        const outer = elementOf(document, mark)
        outer.append(inner)
        return outer
      },
      document.createTextNode(text.slice(from, to)),
    )
  })
  // An empty line has a height only with something in it.
  if (text === '' || text.endsWith('\n')) parts.push(document.createElement('br'))
  element.replaceChildren(...parts)
}

/** The text that stands in an element, whatever the browser made of its markup. */
export function readText(element: HTMLElement): string {
  let text = ''
  const read = (node: Node) => {
    if (node instanceof Text) text += node.data
    else if (node instanceof HTMLBRElement) {
      if (node !== element.lastChild && node.nextSibling) text += '\n'
    } else {
      if (node instanceof HTMLDivElement && text !== '' && !text.endsWith('\n')) text += '\n'
      for (const child of node.childNodes) read(child)
    }
  }
  for (const child of element.childNodes) read(child)
  return text
}

function readMarks(element: HTMLElement): Mark[] {
  const marks: Mark[] = []
  let at = 0
  const read = (node: Node) => {
    const from = at
    if (node instanceof Text) at += node.length
    for (const child of node.childNodes) read(child)
    const kind = node instanceof Element ? kindOf(node) : undefined
    const target = node instanceof HTMLElement ? node.dataset.link : undefined
    if (kind) marks.push({ from, to: at, kind, ...(target !== undefined && { link: target }) })
  }
  read(element)
  return marks
}

const strangers = 'span:not([data-kind]), font, div, b, i'

/** Whether an element already shows a text, so that typing needs no second drawing. */
export function isShown(element: HTMLElement, { text, marks = [] }: FormattedText): boolean {
  if (readText(element) !== text) return false
  if (element.childElementCount === 0) return marks.length === 0 && text !== ''
  if (element.querySelector(strangers)) return false
  const drawn = formatted(text, readMarks(element)).marks ?? []
  return (
    drawn.length === marks.length &&
    JSON.stringify(drawn) === JSON.stringify(formatted(text, marks).marks ?? []) &&
    // A name that is written on is still one name only.
    !drawn.some((mark) => isMention(mark) && mark.to > text.length)
  )
}
