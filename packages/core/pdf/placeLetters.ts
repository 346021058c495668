import {
  type PDFContext,
  PDFHexString,
  PDFName,
  PDFNumber,
  PDFOperator,
  PDFOperatorNames,
  setTextRise,
  showText,
} from '@cantoo/pdf-lib'

/** Letters as their typeface sets them, in its own units. */
export type SetLetters = {
  glyphs: { advanceWidth: number }[]
  positions: { xAdvance: number; xOffset: number; yOffset: number }[]
}

/** Signs that stand above, below or around others, and letters that are joined: their typeface says where. */
export const isPlaced = /[\p{M}\p{Script=Arabic}]/u

type Letters = { text: string; /** The same as the file encodes it. */ codes: PDFHexString; set: SetLetters }
type Size = { unitsPerEm: number; size: number }

/**
 * Writes letters as their typeface sets them: as near to the next one as it wants, and accents and vowel signs at their
 * place. Where these are drawn in another order than they are read, the text goes along, to be found and copied.
 */
export function placeLetters(context: PDFContext, { text, codes, set }: Letters, size: Size): PDFOperator[] {
  const drawn = drawLetters(context, codes, set, size)
  if (!isPlaced.test(text)) return drawn
  // Readers of files turn what is read from the right by themselves, as they find it in the order in which it is seen.
  const seen = /[\p{Script=Arabic}\p{Script=Hebrew}]/u.test(text) ? Array.from(text).toReversed().join('') : text
  const words = `<</ActualText ${PDFHexString.fromText(seen).toString()}>>`
  return [
    PDFOperator.of(PDFOperatorNames.BeginMarkedContentSequence, [PDFName.of('Span'), words]),
    ...drawn,
    PDFOperator.of(PDFOperatorNames.EndMarkedContent),
  ]
}

function drawLetters(
  context: PDFContext,
  letters: PDFHexString,
  { glyphs, positions }: SetLetters,
  { unitsPerEm, size }: Size,
): PDFOperator[] {
  const codes = letters.asString().match(/.{4}/g) ?? []
  const isPlain = positions.every(
    ({ xAdvance, xOffset, yOffset }, at) => xAdvance === glyphs[at]?.advanceWidth && xOffset === 0 && yOffset === 0,
  )
  if (isPlain || codes.length !== positions.length) return [showText(letters)]
  const operators: PDFOperator[] = []
  let line = context.obj([])
  let together = ''
  const endLetters = () => {
    if (together) line.push(PDFHexString.of(together))
    together = ''
  }
  const endLine = () => {
    endLetters()
    if (line.size() > 0) operators.push(PDFOperator.of(PDFOperatorNames.ShowTextAdjusted, [line]))
    line = context.obj([])
  }
  /** Moves on, in thousandths of the size. */
  const move = (by: number) => {
    if (by === 0) return
    endLetters()
    line.push(PDFNumber.of(-by))
  }
  const thousandths = 1000 / unitsPerEm
  // Where the next letter belongs, and where the file would put it.
  let [wanted, given, rise] = [0, 0, 0]
  for (const [at, { xAdvance, xOffset, yOffset }] of positions.entries()) {
    if (yOffset !== rise) {
      endLine()
      operators.push(setTextRise((yOffset * size) / unitsPerEm))
      rise = yOffset
    }
    const gap = Math.round((wanted + xOffset) * thousandths - given)
    move(gap)
    together += codes[at]
    given += gap + (glyphs[at]?.advanceWidth ?? 0) * thousandths
    wanted += xAdvance
  }
  move(Math.round(wanted * thousandths - given))
  endLine()
  if (rise !== 0) operators.push(setTextRise(0))
  return operators
}
