import { beginsRight } from '~/packages/core/languages/beginsRight'
import type { PdfWriter } from './createPdf'

/** Words of a text that look alike. */
export type PdfWords = { text: string; isBold?: boolean; isUnderlined?: boolean; isStruck?: boolean; link?: string }
type Look = { size: number; bold?: boolean; color?: string }

const millimetre = 25.4 / 72

/** Nobody can press a link on paper, so its address follows its words, unless they name it. */
function withAddress(part: PdfWords, at: number, all: PdfWords[]): PdfWords[] {
  const { text, link = '' } = part
  const address = /^(https?:|mailto:|tel:|[^\s:/.]+\.)/i.test(link) ? link.replace(/^(mailto|tel):/i, '') : ''
  const bare = address.replace(/^https?:\/\//i, '').replace(/\/$/, '')
  const isNamed = !bare || text.includes(bare) || all[at + 1]?.link === link
  return isNamed ? [part] : [part, { text: ` (${address})` }]
}

/** The lines into which words of different looks fall within a width. */
export async function formattedLines(
  pdf: PdfWriter,
  words: PdfWords[],
  room: number,
  look: Look,
): Promise<PdfWords[][]> {
  const parts = words.flatMap(withAddress).map((part) => ({ ...part, text: part.text.replaceAll('\t', ' ') }))
  const text = parts.map((part) => part.text).join('')
  // Bold words are the widest: measured as one of them, no line runs over the edge.
  const lines = await pdf.wrap(text, room, { ...look, bold: look.bold || parts.some(({ isBold }) => isBold) })
  let end = 0
  // Each line goes on in the part in which the last one ended, whose words begin at `from`.
  let [at, from] = [0, 0]
  return lines.map((line) => {
    const start = text.indexOf(line, end)
    end = start + line.length
    const found: PdfWords[] = []
    for (let part = parts[at]; part; part = parts[++at]) {
      const own = part.text.slice(Math.max(0, start - from), Math.max(0, end - from))
      if (own) found.push({ ...part, text: own })
      if (from + part.text.length > end) break
      from += part.text.length
    }
    return found
  })
}

/** Draws one of these lines, and answers where the next one stands. */
export async function drawFormattedLine(
  pdf: PdfWriter,
  line: PdfWords[],
  x: number,
  y: number,
  look: Look,
): Promise<number> {
  const { size, color = '#141414' } = look
  const thickness = size * 0.02
  const isFromRight = beginsRight(line.map(({ text }) => text).join(''))
  let at = x
  for (const { text, isBold, isUnderlined, isStruck } of isFromRight === pdf.isMirrored ? line : line.toReversed()) {
    const own = { ...look, bold: look.bold || isBold }
    // oxlint-disable-next-line no-await-in-loop -- each part stands after the one before
    await pdf.text(text, at, y, own)
    // oxlint-disable-next-line no-await-in-loop
    const end = at + (await pdf.measure(text, own))
    if (isUnderlined)
      pdf.line(at, y + size * millimetre * 0.12, end, y + size * millimetre * 0.12, { color, thickness })
    if (isStruck) pdf.line(at, y - size * millimetre * 0.28, end, y - size * millimetre * 0.28, { color, thickness })
    at = end
  }
  return y + pdf.lineHeight(size)
}
