import { readColor } from '~/packages/core/brand/readColor'

/** A piece of text that looks the same throughout. */
export type TextRun = {
  text: string
  bold?: boolean
  italic?: boolean
  underline?: boolean
  strike?: boolean
  highlight?: string
  color?: string
  fontFamily?: string
  fontSizePx?: number
}

const usualHighlight = '#fef08a'
const pixelsIn: Record<string, number | undefined> = { px: 1, pt: 96 / 72, in: 96, em: 16, rem: 16 }

/** A size as style sheets write it, in pixels; nothing where it depends on what is around it. */
function pixelsOf(size: string): number | undefined {
  const [, count, unit = ''] = /^([\d.]+)([a-z]+)$/i.exec(size.trim()) ?? []
  const each = pixelsIn[unit.toLowerCase()]
  return count && each ? Number(count) * each : undefined
}

function lookOf(element: HTMLElement, around: Omit<TextRun, 'text'>): Omit<TextRun, 'text'> {
  const { color, fontFamily, fontSize, background, backgroundColor } = element.style
  const size = pixelsOf(fontSize)
  return {
    ...around,
    ...(element.matches('strong, b, th') && { bold: true }),
    ...(element.matches('em, i, [data-latex]') && { italic: true }),
    ...(element.matches('u, a') && { underline: true }),
    ...(element.matches('s, del, strike') && { strike: true }),
    ...(element.matches('mark') && { highlight: readColor(backgroundColor || background) ?? usualHighlight }),
    ...(color && { color }),
    ...(fontFamily && { fontFamily }),
    ...(size && { fontSizePx: size }),
  }
}

/** What stands in a paragraph, in pieces of one look. An equation is its source. */
export function textRunsOf(node: Node, around: Omit<TextRun, 'text'> = {}): TextRun[] {
  if (node instanceof Text) return node.data ? [{ ...around, text: node.data }] : []
  if (!(node instanceof HTMLElement)) return []
  if (node.localName === 'br') return [{ text: '\n' }]
  const look = lookOf(node, around)
  if (node.dataset.latex !== undefined) return [{ ...look, text: node.dataset.latex || '𝑓(x)' }]
  return Array.from(node.childNodes).flatMap((child) => textRunsOf(child, look))
}
