import { translations } from '~/packages/core/translations'
import type { NewElement, Point } from '~/shared/drawing/page/element'
import type { SocialDetails } from './compositionPreview'
import { type ColorAt, rising, tight } from './decorationLayer'
import { mark } from './marks'
import { boxed, drawing, fullyRound, type Piece, type Sheet, write } from './pieces'

const edge = 20
const gap = 8
const mostTags = 4

/** In as many lines as they need: the places of pieces side by side, the last line at the lower edge. */
function placesInLines(pieces: Piece[], room: number, bottom: number): Point[] {
  const height = Math.max(...pieces.map((piece) => piece.height)) + gap
  let [line, x] = [0, 0]
  const places = pieces.map(({ width }) => {
    if (x > 0 && x + width > room) [line, x] = [line + 1, 0]
    const place = { x: edge + x, line }
    x += width + gap
    return place
  })
  return places.map((place) => ({ x: place.x, y: bottom + gap - (line + 1 - place.line) * height }))
}

/** What networks show around a post or a story: who made it, its hashtags, and that there is more. */
export function socialOverlay(
  { handle, hashtags = [], platform, showSwipeIndicator }: SocialDetails,
  colorAt: ColorAt,
  page: Sheet,
): NewElement[] {
  const sheet = { ...page, shrink: 1 }
  const room = sheet.width - 2 * edge
  const middle = sheet.width / 2
  // Companies have names there, elsewhere addresses.
  const name = handle && platform !== 'linkedin' ? `@${handle.replace(/^@/, '')}` : handle
  const handleColor = colorAt({ x: edge + 8, y: edge + 8 })
  const who = write(name, { size: 14, weight: 600, color: handleColor, isTight: true })(sheet, room, 'left')

  const tagPiece = (tag: string, color: string) => {
    const words = write(`#${tag}`, { size: 12, weight: 600, color, isTight: true })
    return boxed(words, [4, 10], { fill: `${color}20`, borderRadius: fullyRound })(sheet, room, 'left')
  }
  const tags = hashtags.flatMap((tag) => tag.trim().replace(/^#+/, '') || []).slice(0, mostTags)
  const pieces = tags.flatMap((tag) => tagPiece(tag, '#000000') ?? [])
  const places = placesInLines(pieces, room, sheet.height - (showSwipeIndicator ? 80 : edge))
  const tagElements = places.flatMap(({ x, y }, at) => {
    const { width = 0, height = 0 } = pieces[at] ?? {}
    return tagPiece(tags[at] ?? '', colorAt({ x: x + width / 2, y: y + height / 2 }))?.at(x, y) ?? []
  })

  const color = colorAt({ x: middle, y: sheet.height - 40 })
  const look = { size: 11, weight: 700, isUpper: true, spacing: 1.5 / 11, color, isTight: true }
  const caption = write(translations.t('studio:assistant.seeMore', 'See More'), look)
  const hint = tight([drawing(28, 28, mark('chevron-up', 28, color)), caption], 2)(sheet, room, 'center')
  const hintElements = (showSwipeIndicator && hint?.at(middle - hint.width / 2, sheet.height - 24 - hint.height)) || []
  return [
    ...(who?.at(edge, edge) ?? []),
    ...tagElements,
    ...hintElements.map((element) => ({ ...element, animation: rising })),
  ]
}
