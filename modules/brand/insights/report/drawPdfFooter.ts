import type { PdfWriter } from '~/packages/core/pdf/createPdf'

type Footer = {
  text: string
  /** Of the line above it. */
  color?: string
  /** "Page 1 of 3" */
  pageOf: (page: number, total: number) => string
}

/** The foot of one page of a report. */
export async function drawPdfFooter(
  pdf: PdfWriter,
  { text, color = '#b4b4b4', pageOf }: Footer,
  page: number,
  total: number,
): Promise<void> {
  const look = { size: 7.5, color: '#8c8c8c' }
  const [line, words] = [pdf.height - 13, pdf.height - 8]
  pdf.line(pdf.margin, line, pdf.width - pdf.margin, line, { color, thickness: 0.3 })
  await pdf.text(text, pdf.margin, words, look)
  await pdf.text(pageOf(page, total), pdf.margin, words, { ...look, align: 'end', width: pdf.width - 2 * pdf.margin })
}
