import type { Workbook } from 'hucre/xlsx'
import { shiftFormulaReferences } from '~/modules/sheets/formulas/references'
import { readTokens } from '~/modules/sheets/formulas/tokens'

type Place = { row: number; col: number }
type Shared = Place & { formula: string }
type Found = { formula?: string; formulaType?: string; formulaSharedIndex?: number }

/** Other programs mark functions that were younger than their files. */
const marks = /_xl(?:fn|ws|pm|udf)\./g

/**
 * Formulas of a sheet as people write them. Copied-down ones stand in the file only once, and names that an author gave to
 * ranges are written out. Nothing for what reads other files or parts of tables: there the last result stays.
 */
export function createFormulaReader({ namedRanges = [] }: Pick<Workbook, 'namedRanges'>) {
  const names = new Map(namedRanges.map(({ name, range }) => [name.toLowerCase(), range.replace(/^=/, '')]))
  const shared = new Map<number, Shared>()

  const written = (formula: string) => {
    const tokens = readTokens(`=${formula.replace(/^=/, '').replaceAll(marks, '')}`)
    const pieces = tokens.map(({ kind, text }, at) => {
      const isCalled = tokens[at + 1]?.text === '('
      return kind === 'name' && !isCalled ? (names.get(text.toLowerCase()) ?? text) : text
    })
    return `=${pieces.join('')}`
  }

  return ({ formula, formulaType, formulaSharedIndex }: Found, { row, col }: Place): string | undefined => {
    if (formula === undefined) return undefined
    if (formulaType === 'shared' && formulaSharedIndex !== undefined) {
      if (formula) shared.set(formulaSharedIndex, { formula: written(formula), row, col })
      const first = shared.get(formulaSharedIndex)
      if (!first) return undefined
      return first.formula.includes('[')
        ? undefined
        : shiftFormulaReferences(first.formula, row - first.row, col - first.col)
    }
    const own = formula && written(formula)
    return !own || own.replaceAll(/"[^"]*"/g, '').includes('[') ? undefined : own
  }
}
