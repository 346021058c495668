import { type Compiled, compileFormula } from '~/modules/sheets/formulas/compile'
import { columnIndex } from '~/modules/sheets/model/address'

/** A formula that was read in another cell, and how far away that is. */
export type ReadFormula = { compiled: Compiled; down: number; across: number }

const reference = /(\$?)([A-Z]{1,7})(\$?)(\d+)(?![\w.]|\s*\()/g

/** Reads a formula that was filled down or copied only once. Its cells are given by the numbers of their rows and columns. */
export function createFormulaReader() {
  const known = new Map<string, { compiled: Compiled; row: number; col: number }>()
  return (formula: string, row: number, col: number): ReadFormula => {
    // Within texts and names of sheets nothing moves along.
    if (/["'!]/.test(formula)) return { compiled: compileFormula(formula), down: 0, across: 0 }
    const key = formula.replace(
      reference,
      (_, colSign: string, letters: string, rowSign: string, number: string) =>
        `${colSign ? letters : `[${columnIndex(letters) - col}]`}${rowSign}${rowSign ? number : Number(number) - row}`,
    )
    let read = known.get(key)
    if (!read) known.set(key, (read = { compiled: compileFormula(formula), row, col }))
    return { compiled: read.compiled, down: row - read.row, across: col - read.col }
  }
}
