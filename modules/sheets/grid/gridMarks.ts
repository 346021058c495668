/*
 * Works out what is painted over the cells: hits of a search, colleagues, the copied area,
 * references of a formula, the choice, proposals and a target. `marksNow` reads the book and what
 * it is handed and builds a fresh list, keeping no state between calls. The order of the list is
 * the order of stacking, so moving a step changes what covers what. Areas count rows and columns
 * as they stand now, while colleagues' places arrive as keys and are resolved first.
 */
import type { Book } from '~/modules/sheets/book/openBook'
import { chosenArea } from '~/modules/sheets/book/choose'
import { hasDecimalComma } from '~/modules/sheets/commands/cells'
import type { Suggestion } from '~/modules/sheets/dataTools/suggestPatternFill'
import type { Edited } from '~/modules/sheets/editing/edited'
import type { Search } from '~/modules/sheets/find/search'
import { findFormulaReferences } from '~/modules/sheets/formulas/references'
import { boundsOf, isWithin, rangeOf, type RangeBounds, type CellPosition } from '~/modules/sheets/model/address'
import { areaBetween, chartsOf, mergesOf, nameOf, type OpenSheet } from '~/modules/sheets/model/openSheet'
import type { Side } from '~/modules/sheets/screen/sheetParts'
import { firstNameIn } from '~/packages/core/people/spokenName'
import type { Colleague } from '~/shared/editor/together/Colleagues'
import { looks, type Mark } from './paintMarks'

/** How a page tells the others where it is: by the numbers of rows and columns, which stay while others insert some. */
export type ToldPlace = { sheetId: string; active: string; start: string; end: string }
/**
 * Either field can be absent from a colleague's state, and `companyOn` then leaves that colleague
 * out.
 */
type Present = { user?: Colleague; place?: ToldPlace | null }
export type Company = { id: number; user: Colleague; area: RangeBounds }[]

export const referenceTones = ['blue', 'purple', 'green', 'orange', 'pink', 'teal']
/**
 * A slot past the last tone falls back to blue: slot 5 is teal, slot 6 blue.
 */
const colorOf = (slot: number) => `hsl(var(--${referenceTones[slot] ?? 'blue'}))`

const oneCell = ({ row, col }: CellPosition): RangeBounds => ({
  startRow: row,
  endRow: row,
  startCol: col,
  endCol: col,
})

/** Colleagues who are on this sheet. */
export function companyOn(book: Book, sheet: OpenSheet): Company {
  const shared = book.shared.get()
  if (!shared) return []
  return [...(shared.awareness.getStates() as Map<number, Present>)].flatMap(([id, { user, place }]) => {
    // The states include this page's own, which must not show up as a colleague.
    if (id === shared.ydoc.clientID || !user || !place || place.sheetId !== sheet.id) return []
    // The keys are looked up in the sheet as it is now; where they give no area, the colleague is
    // left out.
    const area = areaBetween(sheet, place.start, place.end)
    return area ? [{ id, user, area }] : []
  })
}

/**
 * A reference without a sheet name means the sheet where the formula is written, not the one in
 * view. While a formula of one sheet is edited and another is shown, only references that name the
 * shown sheet are marked. Names are compared without regard to case.
 */
function referencesIn(book: Book, sheet: OpenSheet, edited: Edited): Mark[] {
  const home = book.workbook.sheets.get(edited.sheetId)
  return findFormulaReferences(edited.text, hasDecimalComma(book)).flatMap((reference): Mark[] => {
    const name = reference.sheet ?? (home && nameOf(home))
    if (name?.toLowerCase() !== nameOf(sheet).toLowerCase()) return []
    return [{ area: boundsOf(reference.range), look: looks.reference, color: colorOf(reference.colorIndex) }]
  })
}

type Wanted = {
  book: Book
  edited: Edited | undefined
  search: Search | undefined
  copied: { sheet: OpenSheet; area: RangeBounds } | undefined
  proposed: Suggestion[]
  side: Side | undefined
  /** What is being filled, or where a block would land. */
  target: RangeBounds | undefined
  /** Colleagues whose names show just now. */
  named: Set<number>
}

/** Everything that lies over the cells just now, the lowest first. */
export function marksNow({ book, edited, search, copied, proposed, side, target, named }: Wanted): Mark[] {
  const sheet = book.sheet()
  const marks: Mark[] = []
  for (const [at, hit] of (search?.hits ?? []).entries()) {
    // The current hit is marked however far down the list it is: with hit 700 current, hits 0 to
    // 499 and 700 are marked.
    const isCurrent = at === search?.current
    // Thousands of them would take longer to draw than to read.
    if (isCurrent || at < 500) marks.push({ area: oneCell(hit), look: isCurrent ? looks.currentHit : looks.hit })
  }
  for (const { id, user, area } of companyOn(book, sheet))
    marks.push({
      area,
      look: looks.colleague,
      color: user.color,
      label: named.has(id) ? firstNameIn(user.name) : undefined,
    })
  if (copied?.sheet === sheet) marks.push({ area: copied.area, look: looks.copied })
  // This is false or undefined when no chart is open at the side or its id is not on this sheet,
  // and then the usual choice is drawn.
  const chart = side?.kind === 'chart' && chartsOf(sheet).find(({ id }) => id === side.id)
  // Only one of the three is drawn: references while a cell is edited, else the chart's source,
  // else the choice.
  if (edited) marks.push(...referencesIn(book, sheet, edited))
  else if (chart) marks.push({ area: chart.range, look: looks.tint }, { area: chart.range, look: looks.choice })
  else {
    const { active } = book.selection.get()
    const area = chosenArea(book)
    const merge = mergesOf(sheet).find((one) => isWithin(active.row, active.col, one))
    const hole = merge ?? oneCell(active)
    // A choice that is exactly the active cell, or exactly the merge around it, needs no tint.
    // With A1:B3 chosen and A1 active, the tint covers the area and leaves A1 open as the hole.
    const isOne = Object.entries(area).every(([side, at]) => hole[side as keyof RangeBounds] === at)
    if (!isOne) marks.push({ area, look: looks.tint, hole })
    marks.push({ area, look: looks.choice, hasHandle: !book.isReadOnly })
  }
  // Proposals are kept to fewer than 200 rows from the active cell: at row 300 that is rows 101 to
  // 499.
  const { row: near } = book.selection.get().active
  for (const { row, col, text } of proposed)
    if (Math.abs(row - near) < 200) marks.push({ area: oneCell({ row, col }), look: looks.proposal, text })
  if (target) marks.push({ area: target, look: looks.target })
  return marks
}

/** What lies between the chosen cells and the pointer, together with them. */
export const reached = (source: RangeBounds, { row, col }: CellPosition): RangeBounds =>
  boundsOf(
    rangeOf({
      startRow: Math.min(source.startRow, row),
      endRow: Math.max(source.endRow, row),
      startCol: Math.min(source.startCol, col),
      endCol: Math.max(source.endCol, col),
    }),
  )
