/*
 * Splits the rows of the target column into examples, where somebody has written a text, and
 * candidates, which are still open. The column on the left is tried as the source before the one
 * on the right. For a source, the learners run in their given order, and the first rule that gives
 * a text for at least one candidate ends the search. The sheet stays untouched: the caller gets
 * texts with their places.
 */
import { MAX_COLS } from '~/modules/sheets/model/address'
import type { Cell } from '~/modules/sheets/model/sheet'
import { type Example, learners } from './learnRules'

export type Suggestion = { row: number; col: number; text: string }
export type PatternFillResult = { suggestions: Suggestion[]; sourceCol: number }

type Cells = Record<string, Cell | undefined>

/** The rest of a column whose first cells show what is made of the column beside it. */
export function suggestPatternFill(
  cells: Cells,
  targetColumn: number,
  lastRow: number,
  cellKey: (row: number, col: number) => string,
): PatternFillResult | undefined {
  const textAt = (row: number, col: number) => String(cells[cellKey(row, col)]?.value ?? '')
  const outputs = new Map<number, string>()
  // A formula in the target column makes its row neither example nor candidate, even where it
  // shows nothing.
  const taken = new Set<number>()
  for (let row = 0; row <= lastRow; row++) {
    const output = textAt(row, targetColumn)
    if (cells[cellKey(row, targetColumn)]?.formula !== undefined) taken.add(row)
    else if (output !== '') outputs.set(row, output)
  }
  if (outputs.size === 0) return undefined
  for (const sourceCol of [targetColumn - 1, targetColumn + 1]) {
    if (sourceCol < 0 || sourceCol >= MAX_COLS) continue
    const examples: Example[] = []
    const candidates: Omit<Example, 'output'>[] = []
    for (let row = 0; row <= lastRow; row++) {
      const [input, output] = [textAt(row, sourceCol), outputs.get(row)]
      if (input === '') continue
      if (output !== undefined) examples.push({ row, input, output })
      else if (!taken.has(row)) candidates.push({ row, input })
    }
    if (examples.length === 0 || candidates.length === 0) continue
    for (const learn of learners) {
      const rule = learn(examples)
      // A rule may fill some candidates and leave others out; an empty text counts as no answer.
      const suggestions = candidates.flatMap(({ row, input }) => {
        const text = rule?.(input)
        return text ? [{ row, col: targetColumn, text }] : []
      })
      if (suggestions.length > 0) return { suggestions, sourceCol }
    }
  }
  return undefined
}
