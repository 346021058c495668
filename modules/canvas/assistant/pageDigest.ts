import type { CanvasElement } from '~/shared/drawing/page/element'

const digestFields = [
  ...(['id', 'type', 'name', 'x', 'y', 'width', 'height', 'fill', 'stroke', 'strokeWidth', 'opacity'] as const),
  ...(['borderRadius', 'text', 'richText', 'fontSize', 'fontFamily', 'fontWeight', 'fontStyle', 'textAlign'] as const),
  ...(['letterSpacing', 'lineHeight', 'imageSrc', 'visible', 'locked', 'children', 'parentId'] as const),
]

export type ElementDigest = Pick<CanvasElement, (typeof digestFields)[number]>

/** What a model hears of elements. */
export const summarizeElementsForAI = (elements: CanvasElement[]): ElementDigest[] =>
  elements.map(
    (element) => Object.fromEntries(digestFields.map((field) => [field, element[field]])) as unknown as ElementDigest,
  )

/** A page in two lines: what lies on it, and what of that is chosen. */
export function summarizeCanvas(
  elements: CanvasElement[],
  selected: CanvasElement[],
  width?: number,
  height?: number,
): string {
  if (elements.length === 0) return ''
  const counts = new Map<string, number>()
  for (const { type } of elements) counts.set(type, (counts.get(type) ?? 0) + 1)
  const kinds = [...counts].map(([type, count]) => `${count} ${type}(s)`).join(', ')
  const all = `\nCanvas: ${width || 800}×${height || 600}, ${elements.length} elements (${kinds}).`
  if (selected.length === 0) return all
  const named = selected.slice(0, 5).map(({ name, type }) => `"${name ?? ''}" (${type})`)
  const more = selected.length > 5 ? ` and ${selected.length - 5} more` : ''
  return `${all}\nCurrently selected: ${named.join(', ')}${more}.`
}

export type PageDigest = {
  /** One element a line. */
  lines: string
  /** The short names that stand there in place of ids. */
  aliases: Map<string, string>
  /** So many had no room. */
  left: number
}

/** With the instruction, the words of the chat and what is known of the brand a request stays below 40 kB. */
const mostLetters = 24_000
const longestText = 600

/** Of a long text a model sees the beginning alone: what it makes of that can't take the place of all of it. */
export const isCutShort = (words = '', said: unknown): boolean =>
  words.length > longestText &&
  typeof said === 'string' &&
  said
    .replaceAll(/<[^<>]*>/g, '')
    .trimEnd()
    .endsWith('…')

/** The words of a table, and those of a chart with its figures, row by row. */
function contentOf({ tableConfig, chartConfig }: CanvasElement) {
  return {
    cells: tableConfig?.cells.map((row) => row.map(({ text = '' }) => text)),
    chart: chartConfig && { kind: chartConfig.kind, rows: chartConfig.rows },
  }
}

const short = (value: unknown): unknown => {
  if (typeof value === 'number') return Math.round(value * 100) / 100
  return typeof value === 'string' && value.length > longestText ? `${value.slice(0, longestText)}…` : value
}

/** As much of a page as a request has room for, the most important first. */
export function digestOfPage(elements: CanvasElement[], isFirst: (element: CanvasElement) => number): PageDigest {
  const rank = new Map(elements.map((element) => [element, isFirst(element)]))
  const ordered = elements.toSorted((one, other) => (rank.get(one) ?? 0) - (rank.get(other) ?? 0))
  const names = new Map(ordered.map(({ id }, at) => [id, `e${at + 1}`]))
  const nameOf = (id: string | undefined) => (id ? names.get(id) : undefined)
  const aliases = new Map<string, string>()
  const lines: string[] = []
  let room = mostLetters
  for (const element of ordered) {
    const [digest] = summarizeElementsForAI([element])
    const { id, parentId, children, imageSrc, richText, fill, ...fields } = digest!
    // Words say the same without their markup, as long as they have one look.
    const markup = richText?.includes('style=') ? { richText } : {}
    const told = {
      id: names.get(id),
      ...fields,
      ...markup,
      fill: typeof fill === 'object' ? `${fill.type} gradient` : fill,
      parentId: nameOf(parentId),
      children: children?.slice(0, 20).flatMap((child) => nameOf(child) ?? []),
      // Its address would open the picture to others.
      hasPicture: imageSrc ? true : undefined,
      ...contentOf(element),
    }
    const line = JSON.stringify(told, (_key, value: unknown) => short(value))
    if (line.length > room) break
    room -= line.length + 1
    lines.push(line)
    aliases.set(names.get(id) ?? '', id)
  }
  return { lines: lines.join('\n'), aliases, left: elements.length - lines.length }
}
