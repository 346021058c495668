import { translations } from '~/packages/core/translations'
import type { NewElement } from '~/shared/drawing/page/element'
import type { SocialDetails } from './compositionPreview'
import { rising, tight } from './decorationLayer'
import { mark } from './marks'
import { boxed, drawing, fullyRound, type Piece, type Sheet, write } from './pieces'

const edge = 20
const gap = 8
const mostTags = 4

type Colors = { accentColor: string; textColor?: string; handleColor?: string }

/** Pieces side by side, in as many lines as they need; the last one ends at the lower edge. */
function inLines(pieces: Piece[], room: number, bottom: number): NewElement[] {
  const lines: Piece[][] = []
  const widthOf = (line: Piece[]) => line.reduce((sum, { width }) => sum + width + gap, 0)
  for (const piece of pieces) {
    const line = lines.at(-1)
    if (line && widthOf(line) + piece.width <= room) line.push(piece)
    else lines.push([piece])
  }
  const height = Math.max(...pieces.map((piece) => piece.height))
  return lines.flatMap((line, row) =>
    line.flatMap((piece, at) =>
      piece.at(edge + widthOf(line.slice(0, at)), bottom - (lines.length - row) * (height + gap) + gap),
    ),
  )
}

/** What networks show around a post or a story: who made it, its hashtags, and that there is more. */
export function socialOverlay(
  { handle, hashtags = [], platform, showSwipeIndicator }: SocialDetails,
  { accentColor, textColor = '#ffffff', handleColor = textColor }: Colors,
  page: Sheet,
): NewElement[] {
  const sheet = { ...page, shrink: 1 }
  const room = sheet.width - 2 * edge
  // Only there pages have addresses in the place of names.
  const name = handle && platform !== 'linkedin' ? `@${handle.replace(/^@/, '')}` : handle
  const who = write(name, { size: 14, weight: 600, color: handleColor, isTight: true })(sheet, room, 'left')
  const tags = hashtags.slice(0, mostTags).flatMap((tag) => {
    const words = write(`#${tag.replace(/^#+/, '')}`, { size: 12, weight: 600, color: accentColor, isTight: true })
    return boxed(words, [4, 10], { fill: `${accentColor}20`, borderRadius: fullyRound })(sheet, room, 'left') ?? []
  })
  const more = translations.t('studio:assistant.seeMore', 'See More')
  const caption = write(more, {
    size: 11,
    weight: 700,
    isUpper: true,
    spacing: 1.5 / 11,
    color: textColor,
    isTight: true,
  })
  const hint =
    showSwipeIndicator && tight([drawing(28, 28, mark('chevron-up', 28, textColor)), caption], 2)(sheet, room, 'center')
  return [
    ...(who?.at(edge, edge) ?? []),
    ...(tags.length > 0 ? inLines(tags, room, sheet.height - (showSwipeIndicator ? 80 : edge)) : []),
    ...(hint
      ? hint
          .at((sheet.width - hint.width) / 2, sheet.height - 24 - hint.height)
          .map((element) => ({ ...element, animation: rising }))
      : []),
  ]
}
