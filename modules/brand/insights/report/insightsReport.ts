import { fillPlaceholders } from '~/packages/core/languages/fillPlaceholders'
import { createPdf, type PdfColumn } from '~/packages/core/pdf/createPdf'
import { drawBrandedPdfHeader } from '~/packages/core/pdf/drawBrandedPdfHeader'
import type { ReadFile } from '~/packages/core/pdf/pdfFonts'
import { type JsonObject, jsonText } from '~/packages/db/jsonObject'
import type { ChartCapture } from './captureChartForPdf'
import { drawPdfFooter } from './drawPdfFooter'

export type InsightsReport = {
  branding: JsonObject
  company: JsonObject
  title: string
  language: string
  /** Of which days it tells. */
  subtitle: string
  sentence: string
  figures: { label: string; value: string; note?: string }[]
  charts: (ChartCapture | null)[]
  tables: { title: string; columns: PdfColumn[]; rows: string[][]; empty: string }[]
  footer: string
  /** "Page {{page}} of {{total}}" */
  pageOf: string
}

const bytesOf = (dataUrl: string) =>
  Uint8Array.from(atob(dataUrl.slice(dataUrl.indexOf(',') + 1)), (sign) => sign.charCodeAt(0))

/** The report as a file: the sentence, the figures, the charts as they were seen, and the tables. */
export async function writeInsightsReport(report: InsightsReport, readFile?: ReadFile): Promise<Uint8Array> {
  const { title, language, sentence, figures, charts, tables, footer, pageOf } = report
  const country = jsonText(report.company.country)
  const pdf = await createPdf({ title, language, country, ...(readFile && { readFile }) })
  const room = pdf.width - 2 * pdf.margin
  let y = (await drawBrandedPdfHeader(pdf, report)) + 4
  y = (await pdf.text(sentence, pdf.margin, y, { size: 16, bold: true, width: room })) + 4
  const share = room / figures.length
  for (const [index, { label, value, note }] of figures.entries()) {
    const x = pdf.margin + index * share
    await pdf.text(label, x, y, { size: 8, color: '#5f6368' })
    await pdf.text(value, x, y + 7, { size: 14, bold: true })
    if (note) await pdf.text(note, x, y + 12, { size: 8, color: '#5f6368' })
  }
  y += 20
  for (const chart of charts) {
    if (!chart) continue
    const high = Math.min(90, (room * chart.height) / chart.width)
    pdf.image(await pdf.embed(bytesOf(chart.dataUrl)), pdf.margin, y, (high * chart.width) / chart.height, high)
    y += high + 8
  }
  for (const { title: head, columns, rows, empty } of tables) {
    // A title stands with its first rows.
    if (y > pdf.bottom - 30) {
      pdf.newPage()
      y = pdf.margin + 4
    }
    await pdf.text(head, pdf.margin, y, { size: 12, bold: true })
    y = rows.length > 0 ? await pdf.table(columns, rows, y + 4) : await pdf.text(empty, pdf.margin, y + 7, { size: 9 })
    y += 12
  }
  const foot = {
    text: footer,
    pageOf: (page: number, total: number) => fillPlaceholders(pageOf, { page, total }),
  }
  return pdf.save((page, total) => drawPdfFooter(pdf, foot, page, total))
}
