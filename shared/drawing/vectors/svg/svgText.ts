import type { Box } from '~/shared/drawing/vectors/geometry'
import {
  ancestorsOf,
  attributeOf,
  childrenOf,
  descendantsOf,
  hasClass,
  numberOf,
  numbersIn,
  type SvgNode,
  textOf,
} from './svgNode'

/** The space between letters that are moved one by one: the mean of those that are no blanks. */
export function letterSpacingFromDx(text: SvgNode): number | undefined {
  const [letters, moves] = [textOf(text), numbersIn(attributeOf(text, 'dx'))]
  const taken = moves
    .slice(0, letters.length)
    .filter((_, place) => place > 0 && !/[ \u00a0\t]/.test(letters[place] ?? ''))
  return taken.length ? taken.reduce((sum, move) => sum + move, 0) / taken.length : undefined
}

/** Where a text lies, more or less, if nobody has measured it. */
function roughBox(text: SvgNode): Box {
  const size = numberOf(text, 'font-size', 16)
  const [x, y] = [numberOf(text, 'x'), numberOf(text, 'y')]
  return { x, y, width: textOf(text).length * size * 0.6, height: size * 1.4 }
}

/** The colour of a marker that was drawn behind a text. */
export function resolveHighlightColor(text: SvgNode, box = roughBox(text)): string | undefined {
  const marks = text.parent
    ? Array.from(descendantsOf(text.parent)).filter((node) => hasClass(node, 'highlight-rect'))
    : []
  const behind = marks.find((mark) => {
    const [x, y] = [numberOf(mark, 'x'), numberOf(mark, 'y')]
    return (
      x <= box.x + box.width &&
      x + numberOf(mark, 'width') >= box.x &&
      y <= box.y + box.height &&
      y + numberOf(mark, 'height') >= box.y
    )
  })
  if (behind) return attributeOf(behind, 'fill')
  return attributeOf(text, 'highlight') ?? (text.parent && attributeOf(text.parent, 'highlight'))
}

/** The mark that a service left in the names of fonts and pictures when it made the drawing of another document. */
export function detectSourceDocumentId(root: SvgNode): string | undefined {
  const counts = new Map<string, number>()
  for (const node of descendantsOf(root)) {
    for (const value of node.attributes.values()) {
      const id = value.length < 2000 ? /parseroutput\/images\/([\w-]{6,})\//.exec(value)?.[1] : undefined
      if (id) return id
    }
    const tail = attributeOf(node, 'font-family')
      ?.replaceAll(/["']/g, '')
      .replace(/\d{1,3}$/, '')
      .slice(-11)
    if (tail && /^[\w-]{11}$/.test(tail)) counts.set(tail, (counts.get(tail) ?? 0) + 1)
  }
  const [most] = [...counts].toSorted(([, first], [, second]) => second - first)
  return most && most[1] > 1 ? most[0] : undefined
}

/** The sign that a small closed shape stands for beside a line of text. */
export function bulletGlyphForPath(path: SvgNode): '●' | '○' | '▪' | '☐' | undefined {
  const data = attributeOf(path, 'd') ?? ''
  const letters = data.match(/[a-df-z]/gi)?.length ?? 0
  if (!/z/i.test(data) || letters > 16) return undefined
  const isCurved = /[csqta]/i.test(data)
  const fill = (attributeOf(path, 'fill') ?? '').trim().toLowerCase().replaceAll(' ', '')
  const isHollow = [
    '',
    'none',
    'transparent',
    '#fff',
    '#ffffff',
    'white',
    'rgb(255,255,255)',
    'rgba(255,255,255,1)',
  ].includes(fill)
  if (isHollow && /^(none|transparent)?$/.test(attributeOf(path, 'stroke') ?? '')) return undefined
  if (isCurved) return isHollow ? '○' : '●'
  return isHollow ? '☐' : '▪'
}

/** The part of a table that an element lies in or is. */
export const isPartOfTable = (node: SvgNode): boolean =>
  node.tag === 'table' ||
  (attributeOf(node, 'class') ?? '')
    .split(/\s+/)
    .some((name) => ['table', 'tbody', 'thead', 'tfoot'].includes(name) || name.includes('table-'))

/** The box of a text area, which holds its text. */
export function areaOf(text: SvgNode): Box | undefined {
  const area = [...ancestorsOf(text)].find((node) => node.tag === 'g' && hasClass(node, 'textarea'))
  const rect = area && Array.from(descendantsOf(area)).find(({ tag }) => tag === 'rect')
  const first = area && Array.from(descendantsOf(area)).find(({ tag }) => tag === 'text')
  if (!rect || first !== text || [...ancestorsOf(text)].some(isPartOfTable)) return undefined
  const box = {
    x: numberOf(rect, 'x'),
    y: numberOf(rect, 'y'),
    width: numberOf(rect, 'width'),
    height: numberOf(rect, 'height'),
  }
  return box.width > 0 && box.height > 0 ? box : undefined
}

/** The words of a text with the spans in which they stand. */
export function* spansOf(node: SvgNode): Generator<{ span: SvgNode; isFirst: boolean; text: string }> {
  let isFirst = true
  for (const part of node.content) {
    if (typeof part === 'string') yield { span: node, isFirst, text: part }
    else yield* spansOf(part)
    isFirst = false
  }
  if (!childrenOf(node).length && !node.content.length) yield { span: node, isFirst, text: '' }
}
