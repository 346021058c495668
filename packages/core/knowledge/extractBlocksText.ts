import { type FormatMark, struckSigns, withSigns } from './withSigns'

type Part = { [name: string]: unknown }

const texts = (list: unknown): string[] => (Array.isArray(list) ? list.filter((one) => typeof one === 'string') : [])
const partOf = (value: unknown): Part => (typeof value === 'object' && value !== null ? { ...value } : {})

function isMark(value: unknown): value is FormatMark {
  const { from, to, kind } = partOf(value)
  return typeof from === 'number' && typeof to === 'number' && typeof kind === 'string'
}

/** Words that were struck out stay, and say that they no longer hold: to whoever searches, and to the AI. */
const wordsOf = ({ text, marks }: Part) =>
  typeof text === 'string' && Array.isArray(marks)
    ? withSigns({ text, marks: marks.filter(isMark) }, struckSigns)
    : text

function tableLines({ headers, rows }: Part): string[] {
  const lines = (Array.isArray(rows) ? rows : []).filter((row) => Array.isArray(row))
  const cells = lines.map((row) => row.map((cell: unknown) => (typeof cell === 'string' ? cell : '')).join('\t'))
  return [texts(headers).join('\t'), cells.join('\n')]
}

function piecesOf(element: unknown): string[] {
  const { block_type, type, content, items, children } = partOf(element)
  const below = () => (Array.isArray(children) ? children.flatMap(piecesOf) : [])
  if (typeof block_type === 'string') {
    const held = partOf(content)
    const own = texts([wordsOf(held), held.body, held.caption, held.alt])
    const entries = Array.isArray(held.items) ? held.items.map((item) => partOf(item).text) : []
    return [...own, texts(entries).join('\n'), ...tableLines(held), ...below()]
  }
  if (typeof type !== 'string') return []
  if (['text', 'heading', 'paragraph'].includes(type) && typeof content === 'string') return [content, ...below()]
  return [type === 'list' ? texts(items).join('\n') : '', ...below()]
}

/** What is written in the blocks of a page, as plain text. */
export function extractBlocksText(blocks: unknown): string {
  if (!Array.isArray(blocks)) return ''
  const pieces = blocks.flatMap(piecesOf).map((piece) => piece.trim())
  return pieces.filter(Boolean).join('\n\n')
}
