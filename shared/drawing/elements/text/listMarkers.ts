/*
 * Works out the marker text and indent level of each list line from the fields an element keeps
 * per line, with one running count for each level.
 */
import type { CanvasElement } from '~/shared/drawing/page/element'
import { letters, roman } from '~/shared/writing/counting'

const bullets: Record<string, string> = {
  disc: '•',
  circle: '◦',
  square: '▪',
  diamond: '◆',
  arrow: '➢',
  check: '✓',
  star: '★',
  dash: '–',
}

function numberText(count: number, style = 'decimal'): string {
  const text = style.includes('roman') ? roman(count) : style.includes('alpha') ? letters(count) : String(count)
  return `${style.startsWith('upper') ? text.toUpperCase() : text}.`
}

export type ListLine = { marker?: string; indentLevel: number }

/** The marker of each line. Numbers go on over lines further in, and begin anew after a line further out. */
export function listMarkers(element: CanvasElement, lineCount: number): ListLine[] {
  const {
    listType = 'bullet',
    lineBullets,
    lineListTypes,
    lineIndentLevels,
    bulletStyle = 'disc',
    orderedStyle,
  } = element
  const counts: number[] = []
  return Array.from({ length: lineCount }, (_, index) => {
    const indentLevel = lineIndentLevels?.[index] ?? 0
    // Returns before the counts are touched, so a line without a marker uses up no number and
    // resets none.
    if (lineBullets?.[index] === false) return { indentLevel }
    // Cutting the array forgets the counts of deeper levels. Levels 0, 1, 1, 0, 1 give 1, 1, 2, 2,
    // 1: the fourth line leaves only the first count, so the fifth begins anew.
    counts.length = Math.min(counts.length, indentLevel + 1)
    const count = (counts[indentLevel] ?? 0) + 1
    counts[indentLevel] = count
    const isOrdered = (lineListTypes?.[index] ?? listType) === 'ordered'
    return { indentLevel, marker: isOrdered ? numberText(count, orderedStyle) : (bullets[bulletStyle] ?? '•') }
  })
}
