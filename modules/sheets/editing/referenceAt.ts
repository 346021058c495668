import { findFormulaReferences } from '~/modules/sheets/formulas/references'

export type Span = { start: number; end: number }

/**
 * Where a cell that is chosen on the grid belongs in a formula: in the place of the reference at the caret, or at the caret.
 * Nothing where a finished piece stands before it: then the formula is done.
 */
export function referencePlace(text: string, caret: number, hasDecimalComma = false): Span | undefined {
  if (!text.startsWith('=') || caret < 1) return undefined
  const touching = findFormulaReferences(text, hasDecimalComma).find(({ start, end }) => start <= caret && caret <= end)
  if (touching) return { start: touching.start, end: touching.end }
  const isText = text.slice(0, caret).split('"').length % 2 === 0
  const before = text.slice(0, caret).trimEnd().at(-1) ?? ''
  return !isText && '=(,;+-*/^&<>:%'.includes(before) ? { start: caret, end: caret } : undefined
}
