/*
 * Joins bullets that were drawn as separate shapes to the text beside them, which becomes a bullet
 * list. Each line of an unrotated, left-aligned text without a parent looks for a sign at its
 * height; signs that were used disappear, and the others stay as shapes.
 */
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { round } from './placeBox'

/** Small shapes beside lines of text are the signs of a list. */
export function withLists(
  found: CanvasElement[],
  bullets: Map<string, string>,
  boxOf: (element: CanvasElement) => Box,
): CanvasElement[] {
  const signs = found.filter(({ id, parentId }) => !parentId && bullets.has(id))
  if (!signs.length) return found
  // Shared by all texts, so that a sign goes to the first text that matches it and to no other.
  const taken = new Set<string>()
  const listed = found.map((element): CanvasElement => {
    const { type, parentId, text = '', fontSize = 16, lineHeight = 1.2, textAlign, rotation } = element
    if (type !== 'text' || parentId || rotation || textAlign !== 'left') return element
    const box = boxOf(element)
    const lines = text.split('\n')
    const beside = lines.map((_, index) =>
      signs.find((sign) => {
        const { x, y, width, height } = boxOf(sign)
        // The middle is counted in lines: 30 below the top, at size 16 and line height 1.2, is 30
        // / 19.2 = 1.56, hence the line with index 1.
        const [middle, gap] = [(y + height / 2 - box.y) / (fontSize * lineHeight), box.x - x - width]
        return (
          !taken.has(sign.id) &&
          middle >= index &&
          middle < index + 1 &&
          gap > -1 &&
          gap < fontSize * 3 &&
          height < fontSize
        )
      }),
    )
    const [first] = beside.filter((sign) => sign !== undefined)
    if (!first) return element
    for (const sign of beside) if (sign) taken.add(sign.id)
    // The box grows leftwards over the sign while its right edge stays.
    const left = boxOf(first).x
    const glyph = bullets.get(first.id) ?? '●'
    return {
      ...element,
      x: round(left),
      width: round(box.width + box.x - left),
      richText: element.richText ?? `<div>${escapeMarkup(text)}</div>`,
      listType: 'bullet',
      bulletStyle: { '●': 'disc', '○': 'circle' }[glyph] ?? 'square',
      lineBullets: beside.map(Boolean),
      lineIndentLevels: lines.map(() => 0),
      listGap: round(Math.max(2, box.x - left - fontSize * 0.36)),
    }
  })
  return listed.filter(({ id }) => !taken.has(id))
}
