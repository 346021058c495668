import { openBackstage } from '~/modules/exchange/services/pdf/backstage'
import type { Painted, PaintedText } from '~/modules/exchange/services/pdf/painted'
import { widthOf } from '~/modules/exchange/services/pdf/measureWords'
import { paintMarkup } from '~/modules/exchange/services/pdf/paintMarkup'
import type { Shown } from '~/modules/sheets/grid/cellLook'
import { formatAt } from '~/modules/sheets/grid/cellFormat'
import { cellsIn } from '~/modules/sheets/commands/cells'
import type { Geometry } from '~/modules/sheets/grid/geometry'
import gridRules from '~/modules/sheets/grid/grid.css?inline'
import { createRowPainter } from '~/modules/sheets/grid/paintRows'
import { loadSheetFonts } from '~/modules/sheets/grid/sheetFonts'
import { MAX_COLS, MAX_ROWS } from '~/modules/sheets/model/address'
import { mergesOf, type OpenSheet, rulesOf } from '~/modules/sheets/model/openSheet'
import { directionOf } from '~/packages/core/languages/directionOf'
import { lettersOf } from '~/packages/core/languages/linePieces'
import { inSlices } from '~/shared/drawing/svg/inSlices'

/** What of a text lies within its cell: signs beyond its edges are cut off, as on the grid. */
function* within(items: Painted[], cell: { from: number; to: number; height: number }): Generator<PaintedText> {
  for (const item of items) {
    if (item.kind !== 'text' || item.baseline > cell.height + 1) continue
    const { x, width, text, look } = item
    const [left, right] = [Math.max(cell.from, x), Math.min(cell.to, x + width)]
    if (right - left > width - 1) {
      yield item
      continue
    }
    if (right <= left) continue
    const signs = lettersOf(text)
    // Words that are read from the right go on to the left.
    const isFromStart = /[\u0590-\u08ff]/.test(text) ? x < cell.from : x >= cell.from
    const textOf = () => signs.join('')
    while (signs.length > 0 && widthOf(textOf(), look) > right - left)
      if (isFromStart) signs.pop()
      else signs.shift()
    const wide = widthOf(textOf(), look)
    if (signs.length > 0)
      yield { ...item, text: textOf(), blank: 0, x: x < cell.from ? right - wide : left, width: wide }
  }
}

const whole = { startRow: 0, startCol: 0, endRow: MAX_ROWS - 1, endCol: MAX_COLS - 1 }

/** Lets the browser lay out the cells of a page as it does on the grid, where nobody looks. */
export async function openCellStage(book: Shown, language: string) {
  const families = new Set<string>()
  for (const sheet of book.workbook.order())
    for (const [row, col, { richText = [] }] of cellsIn(sheet, whole))
      for (const look of [formatAt(sheet, row, col), ...richText]) if (look?.fontFamily) families.add(look.fontFamily)
  const stage = await openBackstage()
  await loadSheetFonts([...families])
  const isMirrored = directionOf(language) === 'rtl'
  const host = document.createElement('div')
  // Its rules hold for it alone, and those of a dark page not for it.
  host.style.cssText = `all:initial;position:absolute;inset:0;color:#141414;direction:${isMirrored ? 'rtl' : 'ltr'}`
  const root = host.attachShadow({ mode: 'open' })
  const rules = document.createElement('style')
  rules.textContent = gridRules
  const grid = document.createElement('div')
  grid.className = 'sheet-grid'
  grid.style.fontFamily = getComputedStyle(document.body).fontFamily
  root.append(rules, grid)
  stage.append(host)

  return {
    close: () => stage.remove(),
    /** The texts of some rows, each cell's from its own top left corner. None goes on behind `end`, where the page does. */
    async *textsOf(sheet: OpenSheet, geometry: Geometry, rows: number[], cols: number[], end: number) {
      const parts = [document.createElement('div'), document.createElement('div')] as const
      grid.replaceChildren(...parts)
      const merges = mergesOf(sheet)
      createRowPainter(...parts).draw(rows, cols, {
        book,
        sheet,
        geometry: { ...geometry, headWidth: 0, cols: { ...geometry.cols, frozen: 0 } },
        merges,
        rules: rulesOf(sheet),
        hasLines: false,
        chosen: { startRow: -1, endRow: -1, startCol: -1, endCol: -1 },
      })
      for (const cell of grid.querySelectorAll<HTMLElement>('.sheet-cell')) {
        if (!cell.textContent) continue
        const place = cell.getBoundingClientRect()
        const col = Number(cell.ariaColIndex) - 1
        const row = geometry.rows.at(Number.parseFloat(cell.parentElement?.style.top ?? '0'))
        const { width, height } = place
        const room = Math.min(width, end - (geometry.cols.starts[col] ?? 0))
        const seen = isMirrored ? { from: width - room, to: width, height } : { from: 0, to: room, height }
        // oxlint-disable-next-line no-await-in-loop -- the browser answers in between
        const painted = await inSlices(paintMarkup(cell, { x: place.left, y: place.top }))
        // What goes on over its neighbours covers the lines between them.
        const isWide = cell.matches('.is-wide:not([style*=background])')
        yield { row, col, width, height, room, isWide, items: [...within(painted, seen)] }
      }
    },
  }
}

export type CellStage = Awaited<ReturnType<typeof openCellStage>>
