/*
 * Turns texts, single lines and tables measured in pixels into pptxgenjs options and adds them to
 * a slide. For texts and tables, the groups around a piece are folded into one matrix and one
 * opacity; the matrix gives both the place and the scale of the letters. Paragraphs pass through
 * linesOf, which makes runs with runOf and lays the paragraph's own options over each of them.
 * Places end up in inches, letters and their distances in points. What a piece doesn't have is
 * left out of the options rather than set to undefined.
 */
import type PptxGenJS from 'pptxgenjs'
import { uprightBox } from '~/modules/exchange/services/drawn/inks'
import { type Ink, isGradientInk, type Plain } from '~/modules/exchange/services/drawn/surface'
import { ascentOf, naturalLineOf } from '~/modules/exchange/services/pdf/measureWords'
import { withoutTag } from '~/packages/core/documents/fontNames'
import { beginsRight } from '~/packages/core/languages/beginsRight'
import { fontFamiliesOf } from '~/packages/core/documents/webFonts'
import { elementLink } from '~/shared/drawing/elements/elementLink'
import { applyMatrix, type Box, identity, type Matrix } from '~/shared/drawing/vectors/geometry'
import { hasBold, hasItalic } from '~/shared/fonts/fontWeights'
import type { Paragraph, TextPiece } from './readParagraphs'
import { matrixOf, opacityOf, type Piece } from './slidePieces'

/** Slides are measured in inches, their letters in points. */
export const inches = 1 / 96
export const points = 0.75

/**
 * Takes a share from 0 to 1: 0.5 becomes 127.5, rounds to 128 and gives 80. Without the padding, 0
 * would be a single digit and the colour shorter than six.
 */
const hex = (share: number) =>
  Math.round(share * 255)
    .toString(16)
    .padStart(2, '0')
    .toUpperCase()
export const colorOf = ({ color: { r, g, b } }: Plain) => hex(r) + hex(g) + hex(b)
/**
 * Presentations count what shows through, in percent: a cover of 0.5 in a group of opacity 0.5
 * gives 100 - 25 = 75.
 */
export const clearOf = ({ cover }: Plain, opacity: number) => Math.round(100 - 100 * cover * opacity)
/**
 * A gradient is reduced to its first stop, or to black if it has no stops.
 */
export const plain = (ink: Ink): Plain => (isGradientInk(ink) ? (ink.stops[0] ?? black) : ink)
const black: Plain = { color: { r: 0, g: 0, b: 0 }, cover: 1 }

/**
 * Gives an empty object where there is no usable link, so that spreading it adds no hyperlink.
 */
export const linkOf = (address: string | undefined) => {
  const url = elementLink(address)
  return url ? { hyperlink: { url } } : {}
}

/**
 * The root of the change in area, so one number stands for both directions: stretched 4 times
 * across and 1 time down gives 2. Turning doesn't change it, and the absolute value keeps mirrored
 * matrices from giving NaN.
 */
export const scaleOf = ({ a, b, c, d }: Matrix) => Math.sqrt(Math.abs(a * d - b * c))

/** A box that may be turned, but not slanted or mirrored; undefined for all others. */
export function turned(matrix: Matrix, box: Box) {
  const { a, b, c, d } = matrix
  // Turning and even scaling keep a equal to d and b opposite to c; slanting, mirroring or uneven
  // stretching breaks one of the two. The tolerance is for rounding in multiplied matrices.
  if (Math.abs(a - d) > 1e-3 || Math.abs(b + c) > 1e-3) return undefined
  // A presentation turns a box about its middle. So the middle is moved by the matrix, and the
  // unturned box is laid around it; moving the corner instead would shift every turned box.
  const middle = applyMatrix(matrix, { x: box.x + box.width / 2, y: box.y + box.height / 2 })
  const [width, height] = [box.width * scaleOf(matrix), box.height * scaleOf(matrix)]
  // Whole degrees from -180 to 180, brought below into 0 to 359: -90 becomes 270.
  const degrees = Math.round((Math.atan2(b, a) * 180) / Math.PI)
  return {
    x: (middle.x - width / 2) * inches,
    y: (middle.y - height / 2) * inches,
    w: width * inches,
    h: height * inches,
    ...(degrees !== 0 && { rotate: (degrees + 360) % 360 }),
  }
}

/**
 * Only the first family of the list is named, and Arial where the list gives none.
 */
const faceOf = (family: string) => {
  const [first = 'Arial'] = fontFamiliesOf(family) ?? []
  // The other program may have it, and knows it without the tag.
  return withoutTag(first)
}

/** Signs that no file of markup can hold. */
// oxlint-disable-next-line no-control-regex -- these are the ones
const clean = (text: string) => text.replaceAll(/[\0-\x08\x0B\x0C\x0E-\x1F\uFFFE\uFFFF]/g, '')

type Around = { opacity: number; scale: number; link?: string }

/**
 * Lengths are scaled first and then become points: letters of 20 pixels at scale 2 are 20 * 2 *
 * 0.75 = 30 points. A ground behind the words takes precedence over a glow, and a link of the
 * piece itself over the one around the whole text.
 */
function runOf(piece: TextPiece, { opacity, scale, link }: Around): PptxGenJS.TextProps {
  const { look, ink, ground, outline, glow, spacing, raised } = piece
  const fontFace = faceOf(look.family)
  return {
    text: clean(piece.text),
    options: {
      fontFace,
      fontSize: Math.round(look.size * scale * points * 10) / 10,
      // Other programs make up what a typeface doesn't have.
      bold: look.weight >= 600 && hasBold(fontFace),
      italic: look.isItalic && hasItalic(fontFace),
      color: colorOf(ink),
      transparency: clearOf(ink, opacity),
      ...(ground && { highlight: colorOf(ground) }),
      ...(outline && { outline: { color: colorOf(outline), size: outline.width * scale * points } }),
      ...(glow &&
        !ground && { glow: { color: colorOf(glow), opacity: glow.cover, size: glow.reach * scale * points } }),
      ...(spacing && { charSpacing: spacing * scale * points }),
      ...(piece.isUnderlined && { underline: { style: 'sng' } }),
      ...(piece.isStruck && { strike: 'sngStrike' }),
      ...(raised === 'super' && { superscript: true }),
      ...(raised === 'sub' && { subscript: true }),
      ...linkOf(piece.link ?? link),
    },
  }
}

function bulletOf({ marker }: Paragraph, scale: number): PptxGenJS.TextBaseProps['bullet'] {
  if (!marker) return undefined
  const indent = marker.room * scale * points
  // Digits with at most one full stop or bracket after them count as a number, so "3." starts the
  // numbering at 3. Each paragraph states its own number; all other markers become a sign.
  const number = /^(\d+)[.)]?$/.exec(marker.text)?.[1]
  if (number) return { type: 'number', numberStartAt: Number(number), indent }
  // Takes the first whole character, not half of a surrogate pair; an empty marker falls back on
  // the bullet. A dash "–" is written as 2013.
  const [sign = '•'] = marker.text
  return { characterCode: (sign.codePointAt(0) ?? 0x2022).toString(16).padStart(4, '0').slice(0, 4), indent }
}

/** A piece in its lines: each ends where it does on the screen, whatever typeface the other machine takes. */
function inLines(piece: TextPiece): (TextPiece & { isNext?: boolean })[] {
  const { text, breaks = [] } = piece
  // Makes sure the first part starts at 0 without adding an empty one when the piece itself begins
  // a new line. "one two three" with breaks [4] has starts [0, 4] and gives "one" and "two three";
  // only the second is isNext, as 0 isn't among the breaks.
  const starts = breaks[0] === 0 ? breaks : [0, ...breaks]
  return starts.map((start, at) => ({
    ...piece,
    text: text.slice(start, starts[at + 1]).replace(starts[at + 1] === undefined ? '' : / +$/, ''),
    isNext: breaks.includes(start),
  }))
}

/**
 * Gives a flat list in which breakLine on the last run is all that parts one paragraph from the
 * next. With keepsLines, the browser's line breaks are written as soft breaks within the
 * paragraph.
 */
export function linesOf(paragraphs: Paragraph[], around: Around, keepsLines = false): PptxGenJS.TextProps[] {
  const { scale } = around
  return paragraphs.flatMap((paragraph) => {
    const { pieces, align, lineHeight, before, look } = paragraph
    // The largest letters set the natural height of the line. The height is then given as a
    // multiple of it: 24 pixels over a natural 20 is 1.2.
    const largest = pieces.reduce((most, one) => (one.look.size > most.size ? one.look : most), pieces[0]?.look ?? look)
    const own = {
      align,
      // Where a full stop stands, and the sign of a list.
      ...(beginsRight(pieces.map(({ text }) => text).join('')) && { rtlMode: true }),
      bullet: bulletOf(paragraph, scale),
      ...(paragraph.marker?.level && { indentLevel: paragraph.marker.level }),
      lineSpacingMultiple: Math.round((lineHeight / naturalLineOf(largest)) * 100) / 100,
      ...(before > 0 && { paraSpaceBefore: before * scale * points }),
    }
    // Pieces are split before they become runs, since their breaks count characters of the text as
    // it was read.
    const runs = (keepsLines ? pieces.flatMap(inLines) : pieces).map((one) => {
      const run = runOf(one, around)
      return 'isNext' in one && one.isNext ? { ...run, options: { ...run.options, softBreakBefore: true } } : run
    })
    // An empty paragraph still needs a run to carry its options and breakLine, or the blank line
    // would vanish. Its size comes from the paragraph's look.
    if (runs.length === 0) runs.push({ text: '', options: { fontSize: look.size * scale * points } })
    // The paragraph's options are repeated on each run and come last, so they win over those of
    // the run. mendSlide in deckFile later removes the repeats from the markup.
    return runs.map(({ text, options }, at) => ({
      text,
      options: { ...options, ...own, breakLine: at === runs.length - 1 },
    }))
  })
}

const mostKeptLines = 3

export function addText(slide: PptxGenJS.Slide, piece: Extract<Piece, { kind: 'text' }>): void {
  const { paragraphs, box, link } = piece
  const matrix = matrixOf(piece)
  // A slanted or mirrored text can't be placed as it is, so it stands upright in the box around
  // its outline.
  const place = turned(matrix, box) ?? turned(identity, uprightBox(matrix, box))
  const breaks = paragraphs.flatMap(({ pieces }) => pieces.flatMap((one) => one.breaks ?? []))
  // Headlines keep their lines, whatever typeface the other machine takes: there their words would break. Longer texts flow.
  const keepsLines = paragraphs.length + breaks.length <= mostKeptLines
  const lines = linesOf(paragraphs, { opacity: opacityOf(piece), scale: scaleOf(matrix), link }, keepsLines)
  // Wrapping is on only for texts that flow and that the browser had wrapped. One paragraph with
  // two breaks counts 3 and keeps its lines; with three breaks it counts 4 and wraps. Four
  // paragraphs without breaks don't wrap either, so a wider typeface can't break them.
  slide.addText(lines, { ...place, margin: 0, valign: 'top', wrap: !keepsLines && breaks.length > 0, fit: 'none' })
}

export function addLine(slide: PptxGenJS.Slide, piece: Extract<Piece, { kind: 'line' }>): void {
  const { text, look, x, y, angle, spacing, link } = piece
  const [width, height, ascent] = [Math.max(piece.width, 1), naturalLineOf(look), ascentOf(look)]
  // A pure turn about the start of the baseline, so turned never gives undefined here. The box
  // begins one ascent above that point, which puts the feet of the letters on y. Size, width and
  // spacing are used unscaled, hence the scale of 1 below.
  const matrix = { a: Math.cos(angle), b: Math.sin(angle), c: -Math.sin(angle), d: Math.cos(angle), e: x, f: y }
  const words = { text, look, ink: plain(piece.ink), spacing, isUnderlined: false, isStruck: false }
  const place = turned(matrix, { x: 0, y: -ascent, width, height })
  slide.addText([runOf(words, { opacity: opacityOf(piece), scale: 1, link })], {
    ...place,
    margin: 0,
    valign: 'top',
    wrap: false,
  })
}

export function addTable(slide: PptxGenJS.Slide, piece: Extract<Piece, { kind: 'table' }>): void {
  const { rows, widths, box, link } = piece
  const matrix = matrixOf(piece)
  const scale = scaleOf(matrix)
  // Shared by all cells: the table's opacity and scale, and its link for pieces without their own.
  // Since linesOf gets no keepsLines here, words in cells flow.
  const around = { opacity: opacityOf(piece), scale, link }
  const cells = rows.map((row) =>
    row.cells.map(({ paragraphs, ground, edges, padding, place }): PptxGenJS.TableCell => {
      const border = edges.map((edge): PptxGenJS.BorderProps =>
        edge.width > 0 && edge.cover > 0
          ? { type: 'solid', color: colorOf(edge), pt: edge.width * scale * points }
          : { type: 'none' },
      )
      // Edges come clockwise from the top, and missing ones repeat those before them. With no
      // edges at all, the border is left out.
      const [top = border[0], right = top, bottom = top, left = top] = border
      const [above = 0, after = 0, below = 0, before = 0] = padding.map((length) => length * scale * inches)
      return {
        text: linesOf(paragraphs, around),
        options: {
          ...(ground.cover > 0 && { fill: { color: colorOf(ground), transparency: clearOf(ground, around.opacity) } }),
          ...(top && right && bottom && left && { border: [top, right, bottom, left] }),
          margin: [above, after, below, before],
          valign: place,
        },
      }
    }),
  )
  const place = turned(matrix, box)
  // Widths and heights are scaled to inches like the place, and their sums give the size of the
  // table, so that the whole agrees with its columns and rows: two columns of 96 pixels at scale 1
  // make 2 inches.
  const colW = widths.map((width) => width * scale * inches)
  const rowH = rows.map(({ height }) => height * scale * inches)
  const sum = (lengths: number[]) => lengths.reduce((all, length) => all + length, 0)
  slide.addTable(cells, { x: place?.x, y: place?.y, w: sum(colW), h: sum(rowH), colW, rowH })
}
