/*
 * Paints a word as runs of one typeface or emoji each, fitted to the width it was measured at. The
 * runs are measured first, then one squeeze for the whole word is worked out, and then each run is
 * written at `at`, which moves on by the run's fitted width. Gradient words use their letters as a
 * clip into which `pour` puts the shading. The drawing's y axis points down, so letters and emoji
 * are flipped back upright.
 */
import {
  beginText,
  concatTransformationMatrix,
  endText,
  type PDFContext,
  type PDFFont,
  popGraphicsState,
  pushGraphicsState,
  setCharacterSpacing,
  setCharacterSqueeze,
  setFontAndSize,
  setLineWidth,
  setTextMatrix,
  setTextRenderingMode,
  TextRenderingMode,
} from '@cantoo/pdf-lib'
import { isGradientInk, type Word } from '~/modules/exchange/services/drawn/surface'
import type { PdfDrawing } from './pdfDrawing'
import { setMiterLimit, type ShapePainter, turned } from './pdfShapes'
import type { createTextFonts } from './textFonts'

type Fonts = ReturnType<typeof createTextFonts>

const blanks = new WeakMap<PDFFont, boolean>()

/** Typefaces that came in a file may hold letters alone. */
function hasBlank(font: PDFFont): boolean {
  // A `false` is remembered as well, since `??` passes over only null and undefined.
  const known = blanks.get(font) ?? font.getCharacterSet().includes(0x20)
  blanks.set(font, known)
  return known
}

export function createWordPainter(context: PDFContext, fonts: Fonts, { setColor, pour }: ShapePainter) {
  /** A word at its place, as wide as it is on the screen. */
  async function drawWord(drawing: PdfDrawing, word: Word): Promise<void> {
    const { text, look, ink, outline, width, spacing = 0 } = word
    const { size } = look
    const trimmed = text.trimEnd()
    const letters = await fonts.runsOf(trimmed || ' ', look)
    const blank = text.length - trimmed.length
    const { font } = letters.at(-1) ?? {}
    // If the last typeface has no blank, one is fetched as a run of its own. It has no entry in
    // `widths`, so it leaves the squeeze untouched.
    const isApart = blank > 0 && trimmed && font && !hasBlank(font)
    const runs = isApart ? [...letters, ...(await fonts.runsOf(' ', look))] : letters
    const widths = letters.map((run) => fonts.widthOf(run, size))
    const natural = widths.reduce((sum, one) => sum + one, 0)
    const space = word.blank ?? blank * ((runs[0]?.font?.widthOfTextAtSize(' ', size) ?? size / 4) + spacing)
    // Room for the letters alone: a width of 60 with one blank of 5, a spacing of 1 and four
    // letters leaves 60 - 6 - 4 = 50.
    const room = width - space - spacing * trimmed.length
    // Where a digit has more room than it fills, it stands in the middle of that.
    const isRoomy = room / natural > 1.12 && trimmed.length < 3
    // With a room of 50 and letters of 40, three or more letters stretch by 1.2, the upper bound
    // for 1.25. One or two keep their shape and move right by (50 - 40) / 2 = 5.
    const squeeze = width > 0 && natural > 0 && !isRoomy ? Math.min(1.2, Math.max(0.7, room / natural)) : 1
    let at = word.x + (isRoomy && width > 0 ? (room - natural) / 2 : 0)
    const isGradient = isGradientInk(ink)
    const mode = word.isUnseen
      ? TextRenderingMode.Invisible
      : isGradient
        ? TextRenderingMode.Clip
        : outline
          ? TextRenderingMode.FillAndOutline
          : TextRenderingMode.Fill
    drawing.add(pushGraphicsState())
    if (word.matrix) drawing.add(turned(word.matrix))
    for (const [index, run] of runs.entries()) {
      const wide = (widths[index] ?? 0) * squeeze + spacing * run.text.length
      if (run.emoji) {
        if (!word.isUnseen) {
          drawing.add(pushGraphicsState(), concatTransformationMatrix(1, 0, 0, -1, at, word.baseline))
          run.emoji.draw(drawing.drawnOn, { x: 0, y: 0, size })
          drawing.add(popGraphicsState())
        }
        at += wide
        continue
      }
      const isLast = index === runs.length - 1
      drawing.add(pushGraphicsState())
      if (!isGradient) setColor(drawing, ink, false)
      const isThick = run.isThick === true && mode === TextRenderingMode.Fill
      const edge = outline ?? (isThick ? { ink, width: size / 32 } : undefined)
      if (edge) {
        setColor(drawing, edge.ink, true)
        drawing.add(setLineWidth(edge.width), setMiterLimit())
      }
      // The squeeze scales the spacing too, so it is divided out beforehand: 2 at a squeeze of 0.8
      // is written as 2.5 and shows as 2.
      drawing.add(
        beginText(),
        setTextRenderingMode(isThick ? TextRenderingMode.FillAndOutline : mode),
        setFontAndSize(drawing.nameOf('Font', run.font.ref), size),
        setCharacterSqueeze(squeeze * 100),
        setCharacterSpacing(spacing / squeeze),
        setTextMatrix(1, 0, fonts.slantOf(run.font, look), -1, at, word.baseline),
        // With its blank, so that words stay apart where somebody copies them.
        ...fonts.written(run.font, isLast && blank > 0 && trimmed && !isApart ? `${run.text} ` : run.text, size),
        endText(),
      )
      // The letters become a clip at `endText`, so the gradient has to follow it and precede the
      // pop. Unseen words set no clip, and pouring would flood all that is open.
      if (isGradient && !word.isUnseen) pour(drawing, ink)
      drawing.add(popGraphicsState())
      at += wide
    }
    drawing.add(popGraphicsState())
  }

  return drawWord
}
