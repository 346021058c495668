import type { Customs } from '~/modules/sheets/formats/formatValue'
import type { Source } from '~/modules/sheets/formulas/compile'
import { FormulaError, REF } from '~/modules/sheets/formulas/errors'
import { type Reference, sheetNameOf } from '~/modules/sheets/formulas/references'
import type { Value } from '~/modules/sheets/formulas/values'
import { linkIn } from '~/modules/sheets/links/linkIn'
import { readTextsBy } from '~/modules/sheets/formulas/writtenNumber'
import {
  cellKey,
  columnIndex,
  MAX_COLS,
  MAX_ROWS,
  parseCellKey,
  type RangeBounds,
} from '~/modules/sheets/model/address'
import { areaBetween, linesBetween, type OpenSheet } from '~/modules/sheets/model/openSheet'
import type { CellFormat } from '~/modules/sheets/model/sheet'
import type { Changes, Workbook } from '~/modules/sheets/model/workbook'
import { createFormulaReader } from './formulaReader'
import { createLooks } from './looks'
import {
  type AnyNode,
  type Calculated,
  calculated,
  type FormulaNode,
  isRange,
  nodeIn,
  place,
  placeOf,
  type RangeNode,
  valueIn,
} from './nodes'
import { inPieces, workInTurns } from './pieces'
import { recalculate, visitReaders } from './recalculate'

type Found = FormulaNode['sources'][number]

const areaOf = (source: Exclude<Found, FormulaError>): RangeBounds => {
  if (isRange(source)) return source.area
  const { row, col } = source
  return { startRow: row, startCol: col, endRow: row, endCol: col }
}

/** From where it begins, as large as the other one: "SUMIF(A1:A9, "Oslo", B1)" adds what stands in B1:B9. */
function sizedAs(source: Found, other: Found | undefined): Found {
  if (!other || other instanceof FormulaError || source instanceof FormulaError) return source
  const [{ startRow, startCol }, like] = [areaOf(source), areaOf(other)]
  return rangeAt(source.sheet, {
    startRow,
    startCol,
    endRow: Math.min(MAX_ROWS - 1, startRow + like.endRow - like.startRow),
    endCol: Math.min(MAX_COLS - 1, startCol + like.endCol - like.startCol),
  })
}

/** What takes longer than a moment is worked out while the page draws and answers. Until then the former results stand there. */
export type Calculation = {
  /** After cells were written, or rows, columns and sheets were rearranged. */
  follow: (changes: Changes) => void
  /** Works out everything anew, as when the functions have arrived that formulas wait for. */
  begin: () => void
  /** Ends once no result is behind. */
  settle: () => Promise<void>
  valueAt: (sheet: OpenSheet, row: number, col: number) => Value
  /** What a cell looks like: as somebody set it, and the number of a formula by what that is made of. */
  formatAt: (sheet: OpenSheet, row: number, col: number) => CellFormat | undefined
  /** Where the words of a cell lead, unless they are an address themselves. */
  linkAt: (sheet: OpenSheet, row: number, col: number) => string | undefined
  /** Formulas that name functions which are not here yet. */
  isWaiting: () => boolean
}

/** What cells show, worked out or as it was stored. */
export type Results = Pick<Calculation, 'valueAt' | 'formatAt' | 'linkAt'>

function linesIn({ rows, cols }: OpenSheet, text: string): RangeBounds | undefined {
  const [first = '', last = ''] = text.replaceAll('$', '').split(':')
  const isRows = /\d/.test(first)
  const [one = 0, other = 0] = [first, last].map((end) => (isRows ? Number(end) - 1 : columnIndex(end.toUpperCase())))
  const axis = isRows ? rows : cols
  const lines = linesBetween(axis, one, other) ?? linesBetween(axis, other, one)
  if (!lines) return undefined
  const [start, end] = lines
  return isRows
    ? { startRow: start, endRow: end, startCol: 0, endCol: MAX_COLS - 1 }
    : { startRow: 0, endRow: MAX_ROWS - 1, startCol: start, endCol: end }
}

function rangeAt(sheet: Calculated, area: RangeBounds): RangeNode {
  const key = `${placeOf(area.startRow, area.startCol)} ${placeOf(area.endRow, area.endCol)}`
  let range = sheet.ranges.get(key)
  if (!range) {
    range = { sheet, area, users: [], waits: 0, isMarked: false }
    sheet.ranges.set(key, range)
    sheet.index.add(range)
  }
  return range
}

function sheetOf(workbook: Workbook, prefix: string): OpenSheet | undefined {
  const id = /^\[(.+)\]!$/.exec(prefix)?.[1]
  return id === undefined ? workbook.byName(sheetNameOf(prefix)) : workbook.sheets.get(id)
}

const without = (users: FormulaNode[] | undefined, node: FormulaNode) => {
  const at = users?.indexOf(node) ?? -1
  if (at !== -1) users?.splice(at, 1)
}

const valueFrom = (known: Calculated | undefined, row: number, col: number): Value =>
  known ? valueIn(known, row, col) : null

/** Formulas read texts by the customs of their workbook. Another one may be worked out between two pieces. */
function* readingBy(customs: Customs, work: Generator<undefined>): Generator<undefined> {
  for (;;) {
    readTextsBy(customs)
    if (work.next().done) return
    yield
  }
}

/**
 * Works out formulas, and after a change those that it reaches: each once, after all that it reads. `tellLater` is called for
 * results that were not there yet when `begin` or `follow` came back.
 */
export function createCalculation(
  workbook: Workbook,
  tellLater: () => void = () => undefined,
  customs: Customs = { locale: 'en', currency: 'USD' },
  region = () => customs.locale,
): Calculation {
  let sheets = new Map<OpenSheet, Calculated>()
  const looks = createLooks(() => sheets, customs)
  let isWaiting = false
  let readFormula = createFormulaReader()
  let volatile = new Set<FormulaNode>()
  /** What is being worked out, with the cells that were written meanwhile and who waits for it. */
  let running: Generator<undefined> | undefined
  let written = new Map<OpenSheet, string[]>()
  const waiting: (() => void)[] = []

  function find(source: Source, { sheet: home, read: { down, across } }: FormulaNode): FormulaNode['sources'][number] {
    const target = source.sheet ? sheets.get(sheetOf(workbook, source.sheet) as OpenSheet) : home
    if (!target) return REF
    const { sheet } = target
    if ('lines' in source) {
      const lines = linesIn(sheet, source.lines)
      return lines ? rangeAt(target, lines) : REF
    }
    const rowOf = ({ row, isRowFixed }: Reference) => (isRowFixed ? row : row + down)
    const colOf = ({ col, isColFixed }: Reference) => (isColFixed ? col : col + across)
    const { first, last } = source
    if (!last) {
      const [row, col] = [sheet.rows.indexOf(rowOf(first)), sheet.cols.indexOf(colOf(first))]
      return row === -1 || col === -1 ? REF : { sheet: target, row, col }
    }
    const ends = [cellKey(rowOf(first), colOf(first)), cellKey(rowOf(last), colOf(last))] as const
    const area = areaBetween(sheet, ...ends) ?? areaBetween(sheet, ends[1], ends[0])
    return area ? rangeAt(target, area) : REF
  }

  function link(node: FormulaNode): void {
    const { sources } = node.read.compiled
    const found = sources.map((source) => find(source, node))
    node.sources = found.map((one, at) => sizedAs(one, found[sources[at]?.sizedAs ?? -1]))
    for (const source of new Set(node.sources.filter((_, at) => !sources[at]?.isPlace))) {
      if (source instanceof FormulaError) continue
      if (isRange(source)) source.users.push(node)
      else {
        const place = placeOf(source.row, source.col)
        const users = source.sheet.users.get(place)
        if (users) users.push(node)
        else source.sheet.users.set(place, [node])
      }
    }
    if (node.read.compiled.isVolatile) volatile.add(node)
    isWaiting ||= node.read.compiled.isWaiting
  }

  function unlink(node: FormulaNode): void {
    for (const source of new Set(node.sources)) {
      if (source instanceof FormulaError) continue
      without(isRange(source) ? source.users : source.sheet.users.get(placeOf(source.row, source.col)), node)
    }
    volatile.delete(node)
  }

  function* workOut(): Generator<undefined> {
    const beside = (name: string) => sheets.get(sheetOf(workbook, name) as OpenSheet)
    sheets = new Map(workbook.order().map((sheet) => [sheet, calculated(sheet, beside, sheets.get(sheet)?.formulas)]))
    volatile = new Set()
    if (isWaiting) readFormula = createFormulaReader()
    isWaiting = false
    const nodes: FormulaNode[] = []
    for (const sheet of sheets.values()) {
      const { rows, cols, cells } = sheet.sheet
      yield* inPieces([...cells], ([rowId, row]) => {
        if (rows.indexOf(rowId) === -1) return
        for (const [colId, formula] of row.formulas())
          if (cols.indexOf(colId) !== -1) nodes.push(place(sheet, rowId, colId, formula, readFormula))
      })
    }
    yield* inPieces(nodes, link)
    yield* recalculate(nodes)
  }

  /** Leaves what was running: where places have moved, it would go on with wrong ones. */
  function run(work: Generator<undefined>): void {
    running = work
    const isWanted = () => running === work
    workInTurns(readingBy({ ...customs, locale: region() }, work), isWanted, (isLater) => {
      running = undefined
      const cells = written
      written = new Map()
      if (cells.size > 0) follow({ cells, isRearranged: false })
      else waiting.splice(0).forEach((tell) => tell())
      if (isLater) tellLater()
    })
  }

  function begin(): void {
    written = new Map()
    run(workOut())
  }

  function follow({ cells, isRearranged, isRestyled }: Changes): void {
    if (isRearranged) return begin()
    if (isRestyled) looks.forget()
    if (running) {
      for (const [sheet, keys] of cells) written.set(sheet, [...(written.get(sheet) ?? []), ...keys])
      return
    }
    const touched = new Set<AnyNode>(volatile)
    for (const [open, keys] of cells) {
      const sheet = sheets.get(open)
      if (!sheet) continue
      for (const key of keys) {
        const ids = parseCellKey(key)
        if (!ids) continue
        const [row, col] = [open.rows.indexOf(ids.row), open.cols.indexOf(ids.col)]
        if (row === -1 || col === -1) continue
        const formula = open.cells.get(ids.row)?.get(ids.col)?.formula
        const before = nodeIn(sheet, ids.row, ids.col)
        // One that was cleared while places moved belongs to the former ones.
        const isSame = before?.formula === formula && before?.sheet === sheet
        if (before) before.look = undefined
        if (before && !isSame) {
          unlink(before)
          touched.delete(before)
          sheet.formulas.get(ids.col)?.delete(ids.row)
        }
        if (formula !== undefined && !isSame) {
          const node = place(sheet, ids.row, ids.col, formula, readFormula)
          link(node)
          touched.add(node)
        }
        visitReaders(sheet, row, col, (user) => touched.add(user))
      }
    }
    run(recalculate(touched))
  }

  return {
    follow,
    begin,
    settle: async () => {
      if (running) await new Promise<void>((resolve) => waiting.push(resolve))
    },
    isWaiting: () => isWaiting,
    formatAt: looks.formatAt,
    linkAt: (sheet, row, col) => linkIn(sheets.get(sheet), sheet, row, col),
    valueAt: (sheet, row, col) => valueFrom(sheets.get(sheet), row, col),
  }
}
