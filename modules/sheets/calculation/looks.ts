import { timePatternOf, usualDateFormat } from '~/modules/sheets/formats/customs'
import type { Customs } from '~/modules/sheets/formats/formatValue'
import { FormulaError } from '~/modules/sheets/formulas/errors'
import { type Line, lookOfResult, type ResultLook, withPlaces } from '~/modules/sheets/formulas/resultLook'
import { formatAt } from '~/modules/sheets/grid/cellFormat'
import { cellAt, type OpenSheet } from '~/modules/sheets/model/openSheet'
import { chosenPart, numbersOf, withoutNumbers } from '~/modules/sheets/model/numberLook'
import type { CellFormat, NumberLook } from '~/modules/sheets/model/sheet'
import { type Calculated, type FormulaNode, isRange, nodeIn, valueIn } from './nodes'
import { read } from './recalculate'

/** The look of a number that a formula gives. It is found where nobody chose one. */
export type ShownLook = { numbers?: NumberLook; isFound: boolean }

/** So many cells of a range are looked at, until one of them says what it is. */
const farthest = 1000

const nodeAt = (known: Calculated, row: number, col: number): FormulaNode | undefined =>
  nodeIn(known, known.sheet.rows.idAt(row), known.sheet.cols.idAt(col))

/** While a large workbook is worked out, the cells that a formula reads are not known yet. */
const isLinked = ({ sources, read: { compiled } }: FormulaNode): boolean => sources.length === compiled.sources.length

const same = (one: CellFormat | undefined, other: CellFormat | undefined) =>
  JSON.stringify(numbersOf(one)) === JSON.stringify(numbersOf(other))

const guessedFrom =
  /^=(?:[^A-Za-z]|\$?[A-Za-z]{1,3}\$?\d|(?:SUM|AVERAGE|MIN|MAX|MEDIAN|ROUND|ROUNDUP|ROUNDDOWN|SUMIFS?|MINIFS|MAXIFS)\()*$/i
const guessedDay = /^=\s*(?:TODAY|DATE|EDATE|EOMONTH|WORKDAY)\s*\(/i

/**
 * Formulas used to take the look of the first cell that they name, or of those above them, as if somebody had chosen it. Older
 * workbooks still have such looks.
 */
function isGuess({ formula, sheet: { sheet }, row, col, sources }: FormulaNode, own: CellFormat | undefined): boolean {
  const kind = own?.numberFormat ?? ''
  if (own?.isFound !== undefined || !['date', 'time', 'currency', 'accounting'].includes(kind)) return false
  if (kind === 'date' && guessedDay.test(formula)) return true
  const [first] = sources
  if (first && !(first instanceof FormulaError) && guessedFrom.test(formula)) {
    const place = isRange(first) ? { row: first.area.startRow, col: first.area.startCol } : first
    if (same(formatAt(first.sheet.sheet, place.row, place.col), own)) return true
  }
  const isLike = (other: number) => other >= 0 && same(cellAt(sheet, other, col)?.format, own)
  return isLike(row - 1) && (isLike(row - 2) || isLike(row + 1))
}

/** In the form of the person, where the look of a day leaves that open. */
function complete({ hasTime, ...look }: ResultLook, locale: string): NumberLook {
  if (look.numberFormat !== 'date') return look
  const dateFormat = look.dateFormat ?? usualDateFormat(locale)
  return {
    ...look,
    dateFormat: hasTime && !/h/i.test(dateFormat) ? `${dateFormat} ${timePatternOf(locale)}` : dateFormat,
  }
}

/** Looks for what a formula is made of. `ask` is called for other formulas. */
function find(node: FormulaNode, ask: (other: FormulaNode) => NumberLook | undefined, locale: string): ShownLook {
  const {
    sheet,
    row,
    col,
    read: { compiled },
    sources,
  } = node
  const own = cellAt(sheet.sheet, row, col)?.format
  const chosen = formatAt(sheet.sheet, row, col, own?.isFound ? withoutNumbers(own) : own)
  const isChosen = chosen?.numberFormat !== undefined || own?.isFound === false
  if (isChosen && !isGuess(node, own)) return { numbers: numbersOf(chosen), isFound: false }

  const lookOfCell = (of: Calculated, r: number, c: number) => {
    const other = nodeAt(of, r, c)
    return other ? ask(other) : numbersOf(formatAt(of.sheet, r, c))
  }
  function lookOfSource(place: number, line: Line = {}): NumberLook | undefined {
    const source = sources[place]
    if (!source || source instanceof FormulaError) return undefined
    if (!isRange(source)) return lookOfCell(source.sheet, source.row, source.col)
    const { startRow, endRow, startCol, endCol } = source.area
    const [top, first] = [startRow + (line.row ?? 0), startCol + (line.col ?? 0)]
    const [bottom, last] = [line.row === undefined ? endRow : top, line.col === undefined ? endCol : first]
    const cols = last - first + 1
    let empty: NumberLook | undefined
    for (let at = 0; at < Math.min(farthest, (bottom - top + 1) * cols); at++) {
      const [r, c] = [top + Math.floor(at / cols), first + (at % cols)]
      const look = cellAt(source.sheet.sheet, r, c) && lookOfCell(source.sheet, r, c)
      const value = valueIn(source.sheet, r, c)
      if (look && typeof value === 'number' && (line.value ?? value) === value) return look
      empty ??= look
    }
    return empty
  }
  const frame = { row, col, read: (place: number, asRange: boolean) => read(node, place, asRange) }
  const look = lookOfResult(compiled.made, { frame, lookOfSource, result: node.result })
  if (!look && isChosen) return { numbers: numbersOf(chosen), isFound: false }
  const found = look && complete(withPlaces(look, node.result), locale)
  // Decimals may be chosen alone.
  const decimalPlaces = isChosen ? undefined : chosen?.decimalPlaces
  return { numbers: decimalPlaces === undefined ? found : { ...found, decimalPlaces }, isFound: true }
}

/** Keeps the look with the formula until that is worked out again. Chains of them may be as long as a sheet. */
function lookOfNode(wanted: FormulaNode, locale: string): ShownLook {
  const waiting = [wanted]
  const begun = new Set<FormulaNode>()
  for (let node = waiting.at(-1); node; node = waiting.at(-1)) {
    const missing: FormulaNode[] = []
    const ask = (other: FormulaNode) => {
      if (!other.look && !begun.has(other) && isLinked(other)) missing.push(other)
      return other.look?.numbers
    }
    begun.add(node)
    const look = node.look ?? find(node, ask, locale)
    if (missing.length > 0) waiting.push(...missing)
    else {
      node.look = look
      waiting.pop()
    }
  }
  return wanted.look ?? { isFound: false }
}

/** What cells look like, once somebody asks: as they were set, and the number of a formula by what that is made of. */
export function createLooks(sheets: () => Map<OpenSheet, Calculated>, customs: Pick<Customs, 'locale'>) {
  let { locale } = customs
  function forget(): void {
    for (const { formulas } of sheets().values())
      for (const column of formulas.values()) for (const node of column.values()) node.look = undefined
  }
  return {
    forget,
    formatAt(sheet: OpenSheet, row: number, col: number): CellFormat | undefined {
      // The person may write days in another way by now.
      if (customs.locale !== locale) forget()
      locale = customs.locale
      const cell = cellAt(sheet, row, col)
      const known = cell?.formula === undefined ? undefined : sheets().get(sheet)
      const node = known && nodeAt(known, row, col)
      if (!cell || !node || node.formula !== cell.formula || !isLinked(node)) return formatAt(sheet, row, col)
      const { isFound, numbers } = lookOfNode(node, locale)
      if (!isFound) return formatAt(sheet, row, col, chosenPart(cell.format))
      const others = withoutNumbers(formatAt(sheet, row, col))
      return numbers ? { ...others, ...numbers, isFound } : others
    },
  }
}
