import { beginsRight } from '~/packages/core/languages/beginsRight'
import { looksLike, type Line } from './pdfLines'

type Align = 'left' | 'center' | 'right'

/** Lines of a column that belong together. */
export type Paragraphs = { lines: Line[]; align: Align; /** From one baseline to the next. */ leading?: number }

const edges: Record<Align, (line: Line) => number> = {
  left: ({ left }) => left,
  center: ({ left, right }) => (left + right) / 2,
  right: ({ right }) => right,
}
const aligns: Align[] = ['left', 'center', 'right']
/** What a line may be aligned by, the likeliest first. */
const alignsOf = ({ text }: Line): Align[] => (beginsRight(text) ? aligns.toReversed() : aligns)

/** Puts the lines that stand below each other in one look together. */
export function joinLines(lines: Line[]): Paragraphs[] {
  const found: (Paragraphs & { aligns: Align[] })[] = []
  for (const line of lines) {
    const fitting = found.flatMap((one) => {
      const last = one.lines.at(-1)
      if (!last || !looksLike(last, line)) return []
      const way = line.baseline - last.baseline
      const isNear = one.leading ? Math.abs(way - one.leading) < 0.06 * line.size : way < 1.75 * line.size
      if (way < 0.8 * line.size || !isNear) return []
      const left = one.aligns.filter((align) => Math.abs(edges[align](last) - edges[align](line)) < 0.12 * line.size)
      return left.length > 0 ? [{ one, way, left }] : []
    })
    const [nearest] = fitting.toSorted((one, other) => one.way - other.way)
    if (!nearest) {
      const [align = 'left', ...others] = alignsOf(line)
      found.push({ lines: [line], align, aligns: [align, ...others] })
      continue
    }
    const { one, way, left } = nearest
    one.lines.push(line)
    one.leading ??= way
    one.aligns = left
    one.align = left[0] ?? 'left'
  }
  return found
}
