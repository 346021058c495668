/*
 * Turns the HTML of a document into design pages by measuring where the browser puts everything.
 * designPages lays the text out to learn its sheets, collects the margins of each sheet, and then
 * visits a copy of the text piece by piece. elementsOf walks a piece and hands tables to tableOf,
 * word blocks to textsOf and list items to withLabel, which give places relative to an origin. put
 * turns these into places on a sheet. Measuring happens while things stand on a hidden stage, as
 * elements outside the page have no size.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { blankPage } from '~/shared/drawing/page/blankPage'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { Sheet } from '~/modules/documents/pages/sectionPages'
import { PageSheet } from '~/modules/documents/pages/PageSheet'
import { itemLabels } from '~/shared/writing/document/listLabels'
import type { DocumentPageSettings } from '~/shared/writing/document/pageSettings'
import { listGap } from '~/shared/writing/document/textStyles'
import { cellsAtColumns } from '~/modules/exchange/services/writing/tableWidths'
import { readColor } from '~/packages/core/brand/readColor'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { layOutAgain } from './layOutAgain'
import { openBackstage } from '~/modules/exchange/services/pdf/backstage'
import { copyOfText, type Piece, visitPieces } from './paintDocument'

/**
 * Children of a group count from the corner of the group, all others from the origin that was
 * handed in.
 */
type Placed = CanvasElement & { x: number; y: number; width: number; height: number }
type Look = { size: number; family: string; weight: string; style: string; decoration: string; color: string }
type Run = { look: Look; text: string }

/** What holds words of its own, and becomes a text of its own. */
const textBlocks =
  'p, h1, h2, h3, h4, pre, .footnote-number, .footnote-text, .doc-listing-text, .doc-listing-page, [data-margin] > span'

/**
 * Reads computed values, so inherited ones count too. Of the families only the first is kept,
 * without quotes.
 */
const lookOf = (element: Element): Look => {
  const style = getComputedStyle(element)
  return {
    size: Number.parseFloat(style.fontSize),
    family: style.fontFamily.split(',')[0]?.replace(/["']/g, '').trim() ?? '',
    weight: style.fontWeight,
    style: style.fontStyle,
    decoration: style.textDecorationLine,
    color: readColor(style.color) ?? '#000000',
  }
}

/**
 * Writes only what differs from the base: a run of weight 700 over a base of 400 gets a span with
 * font-weight:700, and a run in the base look stays without a span.
 */
function markupOf({ look, text }: Run, base: Look): string {
  const rules = [
    look.size !== base.size && `font-size:${look.size}px`,
    look.color !== base.color && `color:${look.color}`,
    look.family !== base.family && `font-family:${look.family}`,
    look.weight !== base.weight && `font-weight:${look.weight}`,
    look.style !== base.style && `font-style:${look.style}`,
    look.decoration !== base.decoration && look.decoration !== 'none' && `text-decoration:${look.decoration}`,
  ].filter(Boolean)
  // Escaping comes first, or the br tags would be escaped as well.
  const words = escapeMarkup(text).replaceAll('\n', '<br>')
  return rules.length > 0 ? `<span style="${rules.join(';')}">${words}</span>` : words
}

/**
 * Other computed values, such as start, become left in textsOf.
 */
const aligns: Record<string, CanvasElement['textAlign']> = {
  center: 'center',
  right: 'right',
  end: 'right',
  justify: 'justify',
}

/** The words of a block as texts: one for each page on which some of them stand. */
function textsOf(block: HTMLElement, origin: { x: number; y: number }): Placed[] {
  // A spacer inside the block opens a new part, so a paragraph with one spacer can give two texts.
  // first and last are the outer text nodes of a part, between which its height is measured.
  const parts: { runs: Run[]; first?: Text; last?: Text }[] = [{ runs: [] }]
  const walker = document.createTreeWalker(block, NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT)
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    const part = parts.at(-1)
    if (!part) break
    if (node instanceof Text) {
      const holder = node.parentElement
      // KaTeX writes a formula twice, as MathML and as HTML; without this its letters would appear
      // double.
      if (!holder || !node.data || holder.closest('.katex-mathml')) continue
      // HTML folds a tab into an ordinary space, so an em space keeps the gap wider.
      part.runs.push({ look: lookOf(holder), text: node.data.replaceAll('\t', '\u2003') })
      part.first ??= node
      part.last = node
    } else if (node instanceof HTMLElement && node.localName === 'br')
      part.runs.push({ look: lookOf(block), text: '\n' })
    else if (node instanceof HTMLElement && node.matches('[data-page-spacer]')) parts.push({ runs: [] })
  }
  const style = getComputedStyle(block)
  const box = block.getBoundingClientRect()
  const [start, end] = [style.paddingLeft, style.paddingRight].map((side) => Number.parseFloat(side) || 0)
  return parts.flatMap(({ runs, first, last }) => {
    const text = runs.map((run) => run.text).join('')
    // The first run with visible letters sets the base, so a leading space in another style does
    // not decide it. Parts of white space alone give no text.
    const base = runs.find((run) => run.text.trim())?.look
    if (!text.trim() || !base || !first || !last) return []
    const range = document.createRange()
    range.setStartBefore(first)
    range.setEndAfter(last)
    // The range covers this part only, so top and height belong to one page, while left edge and
    // width come from the whole block.
    const { top, bottom } = range.getBoundingClientRect()
    // A line height of "normal" is no number and becomes one and a half times the size. For
    // letters of 16px in lines of 24px, above is (24 - 19.2) / 2 = 2.4, added at the top and at
    // the bottom.
    const lineHeight = Number.parseFloat(style.lineHeight) || base.size * 1.5
    // Letters stand in the middle of their line.
    const above = Math.max(0, (lineHeight - base.size * 1.2) / 2)
    const marked = runs.map((run) => markupOf(run, base)).join('')
    return {
      id: crypto.randomUUID(),
      type: 'text' as const,
      name: text.trim().split('\n')[0]?.slice(0, 40),
      text,
      richText: marked.includes('<') ? `<div>${marked}</div>` : undefined,
      fontFamily: base.family,
      fontSize: base.size,
      fontWeight: base.weight,
      fontStyle: base.style,
      fill: base.color,
      textAlign: aligns[style.textAlign] ?? 'left',
      lineHeight: Math.round((lineHeight / base.size) * 100) / 100,
      x: box.left - origin.x + (start ?? 0),
      y: top - origin.y - above,
      // A word that just fits stays on its line.
      width: box.width - (start ?? 0) - (end ?? 0) + 2,
      height: bottom - top + 2 * above,
    }
  })
}

/** The sign of an item and its first words move as one. */
function withLabel(item: HTMLElement, texts: Placed[]): Placed[] {
  const list = item.parentElement
  // Items of task lists, items without a label and items without content come back unchanged.
  const label = list && list.dataset.type !== 'taskList' && itemLabels(list).get(item)
  const [first, ...rest] = texts
  if (!label || !first) return texts
  const gap = Number.parseFloat(getComputedStyle(item).getPropertyValue('--list-gap')) || listGap
  const group = crypto.randomUUID()
  // The group begins one gap left of the words, which then start at that gap inside it and so stay
  // in place. Words at 100 with a gap of 24 give a group at 76.
  const box = { x: first.x - gap, y: first.y, width: first.width + gap, height: first.height }
  // Takes over the look of the words but not their richText, which would bring the words along,
  // and is one line high.
  const sign: Placed = {
    ...first,
    id: crypto.randomUUID(),
    name: label,
    text: label,
    richText: undefined,
    parentId: group,
    x: 4,
    y: 0,
    width: gap + 16,
    height: (first.lineHeight ?? 1.5) * (first.fontSize ?? 15),
  }
  const words = { ...first, parentId: group, x: gap, y: 0 }
  // The group must come before its children: put picks a sheet for the group and leaves the
  // children on the same one.
  return [{ id: group, type: 'group', name: first.name, ...box, children: [sign.id, words.id] }, sign, words, ...rest]
}

/** The rows of a table that stand on one page. */
function tableOf(table: HTMLTableElement, rows: HTMLTableRowElement[], origin: { x: number; y: number }): Placed[] {
  const [first, last] = [rows[0], rows.at(-1)]
  // A spacer row at either end of a table leaves a part without rows.
  if (!first || !last) return []
  const box = table.getBoundingClientRect()
  const [top, bottom] = [first.getBoundingClientRect().top, last.getBoundingClientRect().bottom]
  const look = lookOf(first.querySelector('p') ?? first)
  const said = cellsAtColumns(rows, (cell) => {
    const own = lookOf(cell.querySelector('p') ?? cell)
    // Computed styles give a cell without a background as the transparent value compared below.
    const ground = getComputedStyle(cell).backgroundColor
    // Joined by line breaks, because the textContent of the whole cell would run its paragraphs
    // together.
    const lines = Array.from(cell.querySelectorAll('p, h1, h2, h3, h4'), ({ textContent }) => textContent)
    return {
      text: lines.length > 0 ? lines.join('\n') : (cell.textContent ?? ''),
      textColor: own.color,
      fontWeight: own.weight,
      backgroundColor: ground === 'rgba(0, 0, 0, 0)' ? undefined : readColor(ground),
    }
  })
  // Each distinct left edge opens a column; rounding lets 99.6 and 100.3 count as one.
  const edges = [
    ...new Set(rows.flatMap((row) => Array.from(row.cells, (cell) => Math.round(cell.getBoundingClientRect().left)))),
  ]
  // The right side of the table closes the last column: edges at 0, 120 and 300 in a table 400
  // wide give 30, 45 and 25 percent.
  const columns = [...edges.toSorted((one, other) => one - other), box.right]
  // Fills columns in which a row has no cell, so that all rows are equally long.
  const cells = said.map((row) => Array.from({ length: edges.length }, (_, column) => row[column] ?? { text: '' }))
  // Heights are shares of this part, not of the whole table, and the header is judged by the first
  // row of this part.
  const tableConfig = {
    cells,
    columnWidths: edges.map((_, at) => (100 * ((columns[at + 1] ?? 0) - (columns[at] ?? 0))) / box.width),
    rowHeights: rows.map((row) => (100 * row.getBoundingClientRect().height) / (bottom - top)),
    headerRow: first.cells[0]?.localName === 'th',
    borderColor: '#d9d7d2',
  }
  const place = { x: box.left - origin.x, y: top - origin.y, width: box.width, height: bottom - top }
  const font = { fontFamily: look.family, fontSize: look.size }
  return [{ id: crypto.randomUUID(), type: 'table', name: 'Table', ...place, ...font, tableConfig }]
}

/**
 * Tables, pictures and word blocks end the walk; any other element gives what its children give.
 */
function elementsOf(element: HTMLElement, origin: { x: number; y: number }): Placed[] {
  if (element instanceof HTMLTableElement) {
    const parts: HTMLTableRowElement[][] = [[]]
    for (const row of element.rows) {
      if (row.matches('[data-page-spacer]')) parts.push([])
      else parts.at(-1)?.push(row)
    }
    return parts.flatMap((rows) => tableOf(element, rows, origin))
  }
  if (element instanceof HTMLImageElement) {
    const { left, top, width, height } = element.getBoundingClientRect()
    const place = { x: left - origin.x, y: top - origin.y, width, height }
    const alt = element.alt || undefined
    return width > 0
      ? [
          {
            id: crypto.randomUUID(),
            type: 'image',
            name: alt,
            alt,
            ...place,
            imageSrc: element.getAttribute('src') ?? '',
          },
        ]
      : []
  }
  // Spacers in tables and word blocks do not get here: they split their parts above and in
  // textsOf.
  if (element.matches('[data-page-spacer]')) return []
  const children = Array.from(element.children).filter((child): child is HTMLElement => child instanceof HTMLElement)
  if (element.matches(textBlocks)) {
    // textsOf gathers letters only, so pictures between the words are collected separately.
    const pictures = Array.from(element.querySelectorAll('img')).flatMap((picture) => elementsOf(picture, origin))
    return [...pictures, ...textsOf(element, origin)]
  }
  const inner = children.flatMap((child) => elementsOf(child, origin))
  return element.localName === 'li' ? withLabel(element, inner) : inner
}

/** What stands in the margins of a page. */
async function marginsOf(sheet: Sheet, page: number, pages: number): Promise<Placed[]> {
  // Each call has a stage of its own, since designPages runs them side by side.
  const stage = await openBackstage()
  const root = createRoot(stage)
  try {
    // A plain render is only scheduled; flushSync makes the sheet exist before it is measured.
    flushSync(() => root.render(<PageSheet {...{ sheet, page, pages }} name="" left={0} top={0} />))
    const { left: x, top: y } = (stage.firstElementChild ?? stage).getBoundingClientRect()
    await document.fonts.ready
    return Array.from(stage.querySelectorAll<HTMLElement>('[data-margin]')).flatMap((line) =>
      elementsOf(line, { x, y }),
    )
  } finally {
    root.unmount()
    stage.remove()
  }
}

/** The pages of a text as those of a design, with texts, pictures and tables at their places. */
export async function designPages(
  html: string,
  settings: DocumentPageSettings,
  onPage?: (number: number, count: number) => void,
): Promise<DesignPage[]> {
  const { editor, close } = await layOutAgain(html, settings)
  const copy = copyOfText(editor)
  const { sheets } = editor.storage.pageBreakSpacer.pages.get()
  const widest = Math.max(...sheets.map(({ pages }) => pages.width))
  // Results keep the order of the sheets, so margins[index] fits the sheet of that index.
  const margins = await Promise.all(sheets.map((sheet, index) => marginsOf(sheet, index + 1, sheets.length)))
  const pages = sheets.map((sheet, index): DesignPage => {
    const { width, height, settings: own } = sheet.pages
    const page = blankPage({ width, height }, String(index + 1))
    const color = (own.pageColor && readColor(own.pageColor)) || '#ffffff'
    return {
      ...page,
      background: { ...page.background, type: 'color', color },
      elements: margins[index] ?? [],
    }
  })
  // down is the distance from the top of the first sheet to the origin of the placed elements.
  const put = (placed: Placed[], down: number) => {
    let index = 0
    for (const element of placed) {
      if (!element.parentId) {
        // One pixel of tolerance: something at 999.6 still goes on the sheet that begins at 1000.
        const y = element.y + down + 1
        index = Math.max(
          0,
          sheets.findLastIndex(({ top }) => top <= y),
        )
      }
      const sheet = sheets[index]
      if (!sheet) continue
      // Narrower sheets stand in the middle of the widest: 800 in 1000 takes 100 off x. With a
      // sheet at 1100 and down at 900, a y of 250 becomes 50. Children keep their places in the
      // group.
      const [x, y] = element.parentId ? [0, 0] : [(widest - sheet.pages.width) / 2, sheet.top - down]
      const round = (length: number) => Math.round(length * 10) / 10
      const place = {
        x: round(element.x - x),
        y: round(element.y - y),
        width: round(element.width),
        height: round(element.height),
      }
      pages[index]?.elements.push({ ...element, ...place })
    }
  }
  await visitPieces(copy, sheets, async ({ element, top, origin }: Piece, share) => {
    // An estimate from the pieces done: a share of 0.5 over 8 sheets reports page 5. The share
    // stays below 1, so the number never passes the count.
    onPage?.(Math.floor(share * sheets.length) + 1, sheets.length)
    if (element.dataset.type !== 'notes') return put(elementsOf(element, origin), top)
    // Notes are placed one by one, as an absolutely positioned one already counts from the first
    // sheet and must not be moved down again.
    for (const note of element.querySelectorAll<HTMLElement>('[data-note-id]'))
      put(elementsOf(note, origin), getComputedStyle(note).position === 'absolute' ? 0 : top)
    return undefined
  })
  close()
  return pages
}
