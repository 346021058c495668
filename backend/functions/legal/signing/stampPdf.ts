import {
  concatTransformationMatrix,
  PDFDocument,
  popGraphicsState,
  pushGraphicsState,
  rgb,
  type PDFImage,
  type PDFPage,
} from '@cantoo/pdf-lib'
import { readPublicFile } from '~/backend/server/readPublicFile'
import { embedPicture } from '~/packages/core/pdf/embedPicture'
import { pdfFontkit } from '~/packages/core/pdf/pdfFontkit'
import { createPdfFonts, drawRuns, runWidth } from '~/packages/core/pdf/pdfFonts'
import { standsAtRight, type EnvelopeField } from '~/packages/core/signing/envelopeFields'
import { fitAnswer } from '~/packages/core/signing/fitAnswer'
import { attachmentName } from '~/packages/core/signing/openedSigning'
import { writeFieldDate } from '~/packages/core/signing/writeFieldDate'

const ink = rgb(0.1, 0.1, 0.18)

type Matrix = [number, number, number, number, number, number]

/** Turns the page so that one draws on it as it is seen, from its lower left corner. Answers its size as it is seen. */
function faceReader(page: PDFPage): [width: number, height: number] {
  const { x, y, width, height } = page.getCropBox()
  const turn = (((page.getRotation().angle % 360) + 360) % 360) / 90
  const matrices: Matrix[] = [
    [1, 0, 0, 1, x, y],
    [0, 1, -1, 0, x + width, y],
    [-1, 0, 0, -1, x + width, y + height],
    [0, -1, 1, 0, x, y + height],
  ]
  page.pushOperators(pushGraphicsState(), concatTransformationMatrix(...matrices[turn]!))
  return turn % 2 === 1 ? [height, width] : [width, height]
}

/** Writes what people have filled in onto the document that they were sent. */
export async function stampPdf(
  file: Uint8Array,
  fields: EnvelopeField[],
  answers: Record<string, string>,
): Promise<Uint8Array> {
  const pdf = await PDFDocument.load(file, { ignoreEncryption: true, updateMetadata: false })
  pdf.registerFontkit(pdfFontkit)
  const runsOf = await createPdfFonts(pdf, readPublicFile)
  const pictures = new Map<string, PDFImage>()
  for (const field of fields) {
    const answer = answers[field.id]
    const page = pdf.getPages()[field.page ?? 0]
    if (!answer || !page) continue
    const [wide, high] = faceReader(page)
    const [width, height] = [(field.width ?? 0.2) * wide, (field.height ?? 0.03) * high]
    const [left, bottom] = [(field.x ?? 0) * wide, high - (field.y ?? 0) * high - height]
    if (field.type === 'signature' || field.type === 'initials') {
      // oxlint-disable-next-line no-await-in-loop -- the same picture is embedded once
      const picture =
        pictures.get(answer) ?? (await embedPicture(pdf, Buffer.from(answer.slice(answer.indexOf(',') + 1), 'base64')))
      pictures.set(answer, picture)
      const size = picture.scaleToFit(width, height)
      const x = standsAtRight(field, '') ? left + width - size.width : left
      page.drawImage(picture, { x, y: bottom + (height - size.height) / 2, ...size })
    } else if (field.type === 'checkbox') {
      const side = Math.min(width, height)
      const at = (x: number, y: number) => ({ x: left + x * side, y: bottom + y * side })
      page.drawLine({ start: at(0.2, 0.5), end: at(0.42, 0.25), thickness: side / 9, color: ink })
      page.drawLine({ start: at(0.42, 0.25), end: at(0.82, 0.78), thickness: side / 9, color: ink })
    } else {
      const words =
        field.type === 'date'
          ? writeFieldDate(answer, field.dateFormat)
          : field.type === 'attachment'
            ? attachmentName(answer)
            : answer
      const { lines, size, lineHeight } = fitAnswer(words, { width, height })
      let y = bottom + (height + (lines.length - 1) * lineHeight - size * 0.7) / 2
      for (const line of lines) {
        // oxlint-disable-next-line no-await-in-loop -- fonts are embedded once
        const runs = await runsOf(line)
        const long = runs.reduce((sum, run) => sum + runWidth(run, 1), 0)
        const drawn = Math.min(size, width / Math.max(long, 0.01))
        const x = standsAtRight(field, words) ? left + width - long * drawn : left
        drawRuns(page, runs, { x, y, size: drawn, color: ink })
        y -= lineHeight
      }
    }
    page.pushOperators(popGraphicsState())
  }
  return pdf.save()
}
