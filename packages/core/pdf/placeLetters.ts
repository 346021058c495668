import {
  type PDFContext,
  PDFHexString,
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

/**
 * Writes letters as their typeface sets them: as near to the next one as it wants, and accents and vowel signs at their
 * place. `letters` is the same text as the file encodes it.
 */
export function placeLetters(
  context: PDFContext,
  letters: PDFHexString,
  { glyphs, positions }: SetLetters,
  { unitsPerEm, size }: { unitsPerEm: number; size: number },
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
