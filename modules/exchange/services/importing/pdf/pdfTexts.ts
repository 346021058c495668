/*
 * Turns the text marks of a page into text elements that can be edited. Marks get a typeface, are
 * grouped by angle and turned level, so that lines and paragraphs can be found as if all text ran
 * straight. Each paragraph is then measured, given a box and turned back about the page's origin.
 * Until that last step coordinates belong to the level frame, so the angle has to travel with the
 * paragraphs.
 */
import type { OwnTypefaces } from '~/modules/exchange/services/importing/ownTypefaces'
import { familyInMarkup } from '~/packages/core/documents/fontNames'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { spareWidth } from '~/shared/drawing/elements/text/spareWidth'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { joinLines, type Paragraphs } from './joinLines'
import { type Line, linesOf, type Piece, type Run, type TextMark } from './pdfLines'
import { paintOf } from './pdfShapes'
import { heightsIn, loadTypeface, ownTypefaceOf, typefaceOf, widthIn } from './pdfTypeface'

export type PlacedElement = { element: CanvasElement; index: number }

/**
 * Only what differs from the main look is written; the rest comes from the element itself. A run
 * without differences gets no span.
 */
function markupOf({ text, piece }: Run, main: Piece): string {
  const { typeface, color, fontSize } = piece
  const rules = [
    Math.abs(fontSize - main.fontSize) > 0.5 && `font-size:${round(fontSize)}px`,
    typeof color === 'string' && color !== main.color && `color:${color}`,
    typeface.family !== main.typeface.family && `font-family:${familyInMarkup(typeface.family)}`,
    typeface.weight !== main.typeface.weight && `font-weight:${typeface.weight}`,
    typeface.isItalic !== main.typeface.isItalic && `font-style:${typeface.isItalic ? 'italic' : 'normal'}`,
  ].filter(Boolean)
  return rules.length > 0 ? `<span style="${rules.join(';')}">${escapeMarkup(text)}</span>` : escapeMarkup(text)
}

/**
 * One decimal, where the function of the same name in pdfShapes keeps two.
 */
const round = (value: number) => Math.round(value * 10) / 10

/** Between the letters, so that a line is as long in our typeface as it was in theirs. In sizes of the letters. */
function spacingOf(lines: Line[]): number {
  const long = lines.filter(({ text }) => text.length > 1)
  const letters = long.reduce((sum, { text }) => sum + text.length, 0)
  const missing = long.reduce((sum, line) => {
    const natural = line.runs.reduce(
      (width, run) => width + widthIn(run.piece.typeface, run.piece.fontSize, run.text),
      0,
    )
    // What the line measures in the file, less what its runs take up in our typeface; negative
    // where ours is wider.
    return sum + line.right - line.left - natural
  }, 0)
  // If 30 letters of size 10 lack 6 in all, each lacks 0.2, which is 0.02 of the size.
  const spacing = letters > 0 ? missing / letters / (lines[0]?.size ?? 1) : 0
  // Tiny differences count as none, and the limits keep a badly measured line from pushing its
  // letters together or far apart.
  return Math.abs(spacing) < 0.004 ? 0 : Math.round(Math.min(1, Math.max(-0.08, spacing)) * 1000) / 1000
}

function elementOf({ lines, align, leading }: Paragraphs, angle: number): PlacedElement | undefined {
  const [first] = lines
  if (!first) return undefined
  const { main, size } = first
  const { typeface } = main
  const letterSpacing = spacingOf(lines)
  const left = Math.min(...lines.map((line) => line.left))
  const right = Math.max(...lines.map((line) => line.right))
  // As a multiple of the size: a leading of 15 at size 10 gives 1.5, and 1.2 stands in where there
  // is none.
  const lineHeight = Math.round(((leading ?? size * 1.2) / size) * 1000) / 1000
  const { above, below } = heightsIn(typeface, size)
  // The space that a line has beyond its letters is split evenly above and below. With size 10,
  // height 1.5, above 9 and below 3, the box starts 9 + 1.5 over the baseline.
  const y = first.baseline - above - (lineHeight * size - above - below) / 2
  // A word that just fits stays on its line, also in a paragraph that somebody writes in.
  const spare = 4 + (lines.length > 1 ? spareWidth(size) : 0)
  // The spare width goes where the alignment leaves room, so the letters don't move: after
  // left-aligned text, before right-aligned text, half on each side of centred text.
  const room = { left: align === 'left' ? 0 : align === 'center' ? spare / 2 : spare, both: spare }
  const box = { x: left - room.left, y, width: right - left + room.both, height: lineHeight * size * lines.length }
  const isStyled = lines.some(({ runs }) => runs.length > 1)
  const text = lines.map((line) => line.text).join('\n')
  const turn = (angle * Math.PI) / 180
  // The element turns about its middle, so only the middle is turned onto the page, and the box is
  // laid around it unturned.
  const middle = { x: box.x + box.width / 2, y: box.y + box.height / 2 }
  const place = {
    x: middle.x * Math.cos(turn) - middle.y * Math.sin(turn) - box.width / 2,
    y: middle.x * Math.sin(turn) + middle.y * Math.cos(turn) - box.height / 2,
  }
  const markup = lines.map(({ runs }) => `<div>${runs.map((run) => markupOf(run, main)).join('')}</div>`).join('')
  // A paragraph takes the place of whichever of its lines was drawn last.
  return {
    index: Math.max(...lines.map(({ index }) => index)),
    element: {
      id: crypto.randomUUID(),
      type: 'text',
      name: text.trim().split('\n')[0]?.slice(0, 40),
      x: round(place.x),
      y: round(place.y),
      width: round(box.width),
      height: round(box.height),
      text,
      ...(isStyled && { richText: markup }),
      fontFamily: typeface.family,
      fontSize: round(size),
      fontWeight: String(typeface.weight),
      fontStyle: typeface.isItalic ? 'italic' : 'normal',
      fill: paintOf(main.color, box),
      ...(main.outline && { textStroke: { width: round(main.outline.width), color: main.outline.color } }),
      textAlign: align,
      lineHeight,
      // Its lines stay as they were, whatever the typeface.
      noWrap: true,
      ...(letterSpacing !== 0 && { letterSpacing }),
      ...(angle !== 0 && { rotation: round(angle) }),
      ...(main.cover < 1 && { opacity: main.cover }),
      ...(main.blend && { blendMode: main.blend as CanvasElement['blendMode'] }),
    },
  }
}

/** The texts of a page by the way they run, in degrees: the lines of a column in one typeface are one text. */
export async function textBlocks(
  marks: TextMark[],
  typefaces?: OwnTypefaces,
): Promise<{ angle: number; paragraphs: Paragraphs }[]> {
  // Many marks share a font, so each font is looked up once.
  const fonts = [...new Set(marks.map(({ font }) => font))]
  const own = new Map(
    await Promise.all(fonts.map(async (font) => [font, typefaces && (await ownTypefaceOf(font, typefaces))] as const)),
  )
  const directions = new Map<number, Piece[]>()
  for (const mark of marks) {
    // Less than 0.3 degrees counts as level. Other angles are rounded to a tenth, so that 11.98
    // and 12.04 both land in the group of 12.
    const angle = Math.abs(mark.angle) < 0.3 ? 0 : Math.round(mark.angle * 10) / 10
    const turn = (-angle * Math.PI) / 180
    const [x, baseline] = [
      mark.x * Math.cos(turn) - mark.baseline * Math.sin(turn),
      mark.x * Math.sin(turn) + mark.baseline * Math.cos(turn),
    ]
    const pieces = directions.get(angle) ?? []
    directions.set(angle, pieces)
    // From here on x and baseline are level; a font without a typeface of its own gets the one
    // that typefaceOf names.
    pieces.push({ ...mark, x, baseline, typeface: own.get(mark.font) ?? typefaceOf(mark.font) })
  }
  const all = [...directions.values()].flat()
  // Has to be done before elementOf measures widths and heights in these typefaces.
  await Promise.all(all.map(({ typeface }) => loadTypeface(typeface)))
  return [...directions].flatMap(([angle, pieces]) =>
    joinLines(linesOf(pieces)).map((paragraphs) => ({ angle, paragraphs })),
  )
}

/** The texts of a page, to be written on. */
export async function textElements(marks: TextMark[], typefaces?: OwnTypefaces): Promise<PlacedElement[]> {
  const blocks = await textBlocks(marks, typefaces)
  return blocks.flatMap(({ angle, paragraphs }) => elementOf(paragraphs, angle) ?? [])
}
