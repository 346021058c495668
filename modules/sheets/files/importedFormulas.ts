import type { Workbook } from 'hucre/xlsx'
import { findFunction, loadOtherFunctions } from '~/modules/sheets/formulas/functions/library'
import { shiftFormulaReferences } from '~/modules/sheets/formulas/references'
import { inLists, readTokens } from '~/modules/sheets/formulas/tokens'
import type { createTableReader } from './tableReferences'

type Place = { row: number; col: number }
type Shared = Place & { formula: string }
type Found = { formula?: string; formulaType?: string; formulaSharedIndex?: number; formulaRef?: string }
type Book = {
  names: Map<string, string>
  cellsOfTable: ReturnType<typeof createTableReader>
}

/** Other programs mark functions that were younger than their files. */
const marks = /_xl(?:fn|ws|pm|udf)\./g

/** Other programs write up to 8192 signs. A longer one would take longer with each sign, and a name may stand in it very often. */
const longest = 20_000

/** Names that an author gave to ranges or values, by which formulas know them. */
export const namesOf = ({ namedRanges = [] }: Pick<Workbook, 'namedRanges'>): Map<string, string> =>
  new Map(
    namedRanges.flatMap(({ name, range }): [string, string][] => {
      if (range.length > longest) return []
      const formula = range.replace(/^=/, '')
      // What is worked out stays together wherever it is put.
      const isWorkedOut = readTokens(`=${formula}`).some(({ kind, text }) => kind === 'sign' && text !== ':')
      return [[name.toLowerCase(), isWorkedOut ? `(${formula})` : formula]]
    }),
  )

/** The functions that formulas of a workbook call. The many rare ones are only fetched for a file that has one. */
export async function calledFunctions({
  sheets,
  namedRanges = [],
}: Pick<Workbook, 'sheets' | 'namedRanges'>): Promise<Set<string>> {
  const called = new Set<string>()
  const note = (formula = '') => {
    for (const [name] of formula.matchAll(/[A-Z][A-Z\d.]*\(?/g)) if (name.endsWith('(')) called.add(name.slice(0, -1))
  }
  for (const { cells } of sheets) for (const { formula } of cells?.values() ?? []) note(formula)
  for (const { range } of namedRanges) note(range)
  if ([...called].some((name) => findFunction(name) === 'waiting')) await loadOtherFunctions()
  return called
}

/** Whether ours has the function. */
const isKnown = (name: string) => name.toUpperCase() === 'LET' || typeof findFunction(name.toUpperCase()) === 'object'

export function isRare(name: string): boolean {
  const found = findFunction(name)
  return typeof found === 'object' && found.isRare === true
}

/**
 * Formulas of a sheet as people write them. Copied-down ones stand in the file only once; names of ranges and parts of tables are
 * written out. Nothing for what reads other files or can't be worked out here: there the last result stays.
 */
export function createFormulaReader({ names, cellsOfTable }: Book, home: string) {
  const shared = new Map<number, Shared>()

  const withoutNames = (formula: string) => {
    const tokens = readTokens(`=${formula}`)
    const pieces = tokens.map(({ kind, text }, at) => {
      const isCalled = tokens[at + 1]?.text === '('
      return (kind === 'name' && !isCalled && names.get(text.toLowerCase())) || text
    })
    return pieces.join('')
  }

  const written = (formula: string, row: number): string | undefined => {
    if (formula.length > longest) return undefined
    const spelledOut = withoutNames(formula.replace(/^=/, '').replaceAll(marks, ''))
    if (spelledOut.length > longest) return undefined
    const plain = cellsOfTable(spelledOut, home, row)
    const tokens = readTokens(`=${plain}`)
    const isListed = inLists(tokens)
    const givesNames = tokens.some(({ kind, text }) => kind === 'name' && /^let$/i.test(text))
    const isReadable = tokens.every(({ kind, text }, at) => {
      if (kind === 'name')
        return tokens[at + 1]?.text === '(' ? isKnown(text) : givesNames || /^(true|false)$/i.test(text)
      return kind !== 'other' && !(kind === 'sheet' && text.includes('['))
    })
    // The open kind of file parts arguments by semicolons.
    return isReadable
      ? `=${tokens.map(({ text }, at) => (text === ';' && !isListed[at] ? ',' : text)).join('')}`
      : undefined
  }

  return ({ formula, formulaType, formulaSharedIndex, formulaRef }: Found, { row, col }: Place): string | undefined => {
    const [first, last = first] = formulaRef?.split(':') ?? []
    // Of results that fill several cells the last ones stay.
    if (formula === undefined || (formulaType === 'array' && first !== last)) return undefined
    if (formulaType !== 'shared' || formulaSharedIndex === undefined) return formula ? written(formula, row) : undefined
    const own = formula && written(formula, row)
    if (own) shared.set(formulaSharedIndex, { formula: own, row, col })
    const known = shared.get(formulaSharedIndex)
    return known && shiftFormulaReferences(known.formula, row - known.row, col - known.col)
  }
}
