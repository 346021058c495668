/*
 * Draws the agreement into a PDF writer from top to bottom and returns the bytes of the saved
 * file. The steps share one context, whose y is the height reached on the current page and whose
 * style serves for measuring and writing. So a step that wraps text sets its style first, and
 * steps are awaited one after the other because they change both. Sections draw their blocks and
 * then call themselves for subsections. Head, foot and watermark come last, while the file is
 * saved.
 */
import type { PdfWriter } from '~/packages/core/pdf/createPdf'
import type { AgreementBlock, AgreementSection } from '~/modules/site/services/terms/terms'
import type { AgreementDocument } from './agreement'

type TextStyle = { color: string; size: number; bold: boolean }

/** What every step of the drawing works with. Measures are millimetres from the top left corner. */
type PdfContext = {
  doc: PdfWriter
  /**
   * Next free height on the current page. The steps that draw blocks start here and leave it below
   * what they drew, while write and drawLines don't move it.
   */
  y: number
  watermarkId: string
  utcTime: string
  sha256: string
  pageNumbers: { current: number }
  /**
   * Used by wrap and write alike, so lines are measured in the size in which they are printed.
   */
  style: TextStyle
}

export type AgreementCopy = Pick<PdfContext, 'watermarkId' | 'utcTime' | 'sha256'> & {
  version: string
  effectiveDate: string
  isDraft: boolean
}

const colors = { accent: '#2743d9', body: '#1f2937', heading: '#0f172a', muted: '#6b7280', rule: '#d1d5db' }
const left = 20
const top = 26
const pageWidth = 210
const pageHeight = 297
const contentWidth = pageWidth - 2 * left
/**
 * With the values above contentWidth is 170, bottom is 277, and a body page has 251 mm of height
 * for its text.
 */
const bottom = pageHeight - 20

const setTextStyle = (context: PdfContext, color: string, size: number, style: 'normal' | 'bold' = 'normal'): void => {
  context.style = { color, size, bold: style === 'bold' }
}

const write = ({ doc, style }: PdfContext, text: string, x: number, y: number, more = {}) =>
  doc.text(text, x, y, { ...style, ...more })

const wrap = ({ doc, style }: PdfContext, text: string, width = contentWidth) => doc.wrap(text, width, style)

/** Begins a new page where the rest of this one is lower than that. */
function ensureSpace(context: PdfContext, height: number): void {
  // Exactly full still fits: at y 272 a height of 5 ends at 277 and stays, at 273 it moves to the
  // next page.
  if (context.y + height <= bottom) return
  context.doc.newPage()
  context.pageNumbers.current++
  context.y = top
}

async function drawLines(context: PdfContext, lines: string[], x: number, y: number, step: number): Promise<void> {
  for (const [index, line] of lines.entries()) await write(context, line, x, y + index * step)
}

async function drawText(context: PdfContext, text: string, indent = 0): Promise<void> {
  setTextStyle(context, colors.body, 10)
  for (const line of await wrap(context, text, contentWidth - indent)) {
    // Room is asked for line by line, so a paragraph may run over a page break.
    ensureSpace(context, 5)
    await write(context, line, left + indent, context.y + 4)
    context.y += 5
  }
}

async function drawCallout(context: PdfContext, label: string, text: string): Promise<void> {
  setTextStyle(context, colors.body, 10)
  const lines = await wrap(context, text, contentWidth - 10)
  // Two lines give 5 + 8.8 + 8 = 21.8. The box isn't split, so its full height must be known
  // before any of it is drawn.
  const height = 5 + lines.length * 4.4 + 8
  ensureSpace(context, height + 3)
  // Taken after ensureSpace, which may have set y back to the top of a new page.
  const { doc, y } = context
  doc.box(left, y, contentWidth, height, { color: '#f3f6ff', edge: '#dae2fc', radius: 2 })
  doc.fill(left, y, 1.2, height, colors.accent)
  setTextStyle(context, colors.accent, 8.5, 'bold')
  await write(context, label.toUpperCase(), left + 6, y + 6.5)
  setTextStyle(context, colors.body, 10)
  await drawLines(context, lines, left + 6, y + 12, 4.4)
  context.y += height + 4
}

async function drawTable(context: PdfContext, headings: string[], rows: string[][]): Promise<void> {
  const width = contentWidth / headings.length
  const wrapCells = (cells: string[]) => Promise.all(cells.map((cell) => wrap(context, cell, width - 4)))
  // The tallest cell decides: cells of one and three lines at step 3.6 give 3 * 3.6 + 4 = 14.8.
  // The 1 keeps a row without lines at the height of one line.
  const heightOf = (cells: string[][], step: number) => Math.max(1, ...cells.map((lines) => lines.length)) * step + 4
  const draw = async (cells: string[][], step: number) => {
    for (const [column, lines] of cells.entries())
      await drawLines(context, lines, left + column * width + 2, context.y + 5, step)
  }

  setTextStyle(context, '#ffffff', 8.5, 'bold')
  const head = await wrapCells(headings)
  const headHeight = heightOf(head, 3.8)
  // Never alone at the end of a page: most rows have one or two lines.
  ensureSpace(context, headHeight + 6 + 12)
  context.doc.fill(left, context.y, contentWidth, headHeight, colors.accent)
  await draw(head, 3.8)
  context.y += headHeight

  setTextStyle(context, colors.body, 8.5)
  for (const [index, row] of rows.entries()) {
    const cells = await wrapCells(row)
    const height = heightOf(cells, 3.6)
    // Rows aren't split, and a new page wouldn't help one that is taller than 247 mm, so such a
    // row stops the whole drawing.
    if (height + 4 > bottom - top) throw new Error(`The row "${row[0]}" is higher than a page`)
    ensureSpace(context, height + 4)
    if (index % 2 === 1) context.doc.fill(left, context.y, contentWidth, height, '#f7f9fe')
    const edge = context.y + height
    context.doc.line(left, edge, left + contentWidth, edge, { color: colors.rule, thickness: 0.1 })
    await draw(cells, 3.6)
    context.y = edge
  }
  context.y += 4
}

async function drawBlock(context: PdfContext, block: AgreementBlock): Promise<void> {
  if (block.kind === 'callout') await drawCallout(context, block.label, block.text)
  else if (block.kind === 'table') await drawTable(context, block.headings, block.rows)
  else if (block.kind === 'text') {
    await drawText(context, block.text)
    context.y += 2.5
  } else {
    for (const item of block.items) {
      // Asked for before the mark is drawn, so that the mark and the first line land on the same
      // page; drawText then finds the room already there.
      ensureSpace(context, 5)
      context.doc.fill(left + 1, context.y + 2.2, 1, 1, colors.accent)
      await drawText(context, item, 5)
      context.y += 1
    }
    context.y += 1.5
  }
}

async function drawAgreementSection(context: PdfContext, section: AgreementSection, depth: number): Promise<void> {
  const { number, title, blocks, subsections = [] } = section
  const size = depth === 0 ? 14 : 11
  // A heading never stands alone at the end of a page.
  ensureSpace(context, 24)
  context.y += 3
  setTextStyle(context, colors.heading, size, 'bold')
  await write(context, [number, title].filter(Boolean).join('  '), left, context.y + 4)
  context.y += depth === 0 ? 9 : 7
  for (const block of blocks) await drawBlock(context, block)
  // Subsections come after all blocks of their parent, and any depth beyond 0 gets the smaller
  // heading.
  for (const subsection of subsections) await drawAgreementSection(context, subsection, depth + 1)
  if (depth === 0) context.y += 3
}

async function drawCoverPage(context: PdfContext, { version, effectiveDate, isDraft }: AgreementCopy): Promise<void> {
  const { doc, watermarkId, utcTime, sha256 } = context
  doc.fill(0, 0, pageWidth, 8, colors.accent)
  setTextStyle(context, colors.heading, 30, 'bold')
  await drawLines(context, await wrap(context, 'Master Software Agreement'), left, 90, 13)
  setTextStyle(context, colors.muted, 12)
  const state = isDraft ? 'Draft, not yet offered by a company' : `In effect since ${effectiveDate}`
  await write(context, `Zorvex for enterprises, ${version}`, left, 120)
  await write(context, state, left, 127)
  setTextStyle(context, colors.muted, 8.5)
  const facts = [`Copy: ${watermarkId}`, `Made: ${utcTime}`, `SHA-256: ${sha256}`]
  await drawLines(context, facts, left, 250, 5)
}

/** Head, foot and watermark of a body page, through which its text stays readable. */
async function drawPageDecoration(context: PdfContext): Promise<void> {
  const { doc, watermarkId, utcTime, sha256 } = context
  setTextStyle(context, colors.muted, 7.5)
  await write(context, 'Zorvex Master Software Agreement', left, 14)
  doc.line(left, 17, left + contentWidth, 17, { color: colors.rule, thickness: 0.1 })
  await write(context, `${watermarkId} · ${utcTime} · ${sha256.slice(0, 12)}…`, left, pageHeight - 9)
  setTextStyle(context, colors.accent, 40, 'bold')
  await write(context, watermarkId, left, pageHeight / 2, { align: 'center', width: contentWidth, opacity: 0.06 })
}

/** The agreement as a file: a cover, its sections and exhibits, and on each page which copy it is. */
export async function drawAgreement(
  doc: PdfWriter,
  agreement: AgreementDocument,
  copy: AgreementCopy,
): Promise<Uint8Array> {
  const { watermarkId, utcTime, sha256 } = copy
  const style: TextStyle = { color: colors.body, size: 10, bold: false }
  const context: PdfContext = { doc, y: top, watermarkId, utcTime, sha256, pageNumbers: { current: 1 }, style }
  await drawCoverPage(context, copy)
  // The cover uses fixed heights and leaves y alone; the body starts on a page of its own.
  doc.newPage()
  context.pageNumbers.current++
  context.y = top
  for (const section of agreement.sections) await drawAgreementSection(context, section, 0)

  ensureSpace(context, 16)
  context.y += 8
  setTextStyle(context, colors.heading, 16, 'bold')
  await write(context, 'Exhibits', left, context.y)
  context.y += 8
  for (const exhibit of agreement.exhibits) await drawAgreementSection(context, exhibit, 0)

  ensureSpace(context, 14)
  context.y += 4
  setTextStyle(context, colors.muted, 9)
  const closing = await wrap(context, agreement.closing)
  await drawLines(context, closing, left, context.y, 4)

  // The page count is handed in while saving, which is why the foot is written here. By then the
  // body is finished, so changing the shared style can't disturb it. The cover gets neither
  // decoration nor number but counts as a page: the first body page is page 2.
  return doc.save(async (page, count) => {
    if (page === 1) return
    await drawPageDecoration(context)
    setTextStyle(context, colors.muted, 7.5)
    await write(context, `Page ${page} of ${count}`, left, pageHeight - 4, { align: 'end', width: contentWidth })
  })
}
