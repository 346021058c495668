import { type Text, text } from '~/packages/core/text'

/** What stands in a cell whose formula has no result. */
export class FormulaError {
  readonly code: string
  /** Why, for the person. */
  readonly reason: Text
  /** What the reason names. */
  readonly subject?: string
  constructor(code: string, reason: Text, subject?: string) {
    this.code = code
    this.reason = reason
    this.subject = subject
  }
}

export const ERR = new FormulaError(
  '#ERROR!',
  text('sheets:error.unread', 'This formula cannot be read. A character or a bracket may be missing.'),
)
export const DIV0 = new FormulaError('#DIV/0!', text('sheets:error.divided', 'This formula divides by zero.'))
export const NUM = new FormulaError('#NUM!', text('sheets:error.number', 'The result is too large, or not a number.'))
export const REF = new FormulaError(
  '#REF!',
  text('sheets:error.reference', 'This formula refers to a cell or a sheet that was deleted.'),
)
export const VALUE = new FormulaError(
  '#VALUE!',
  text('sheets:error.value', 'This formula has text where it needs a number.'),
)
export const SEVERAL = new FormulaError(
  '#VALUE!',
  text(
    'sheets:error.several',
    'This formula has several results, and a cell holds one. Put it into a function that takes them all, such as SUM.',
  ),
)
export const NA = new FormulaError('#N/A', text('sheets:error.missing', 'What this formula looks for was not found.'))
export const CIRCLE = new FormulaError(
  '#CIRCLE!',
  text('sheets:error.circle', 'This cell refers to itself, directly or by way of others.'),
)
const unnamed = text('sheets:error.name', 'There is no function or name “{{name}}”.')
export const noName = (name: string) => new FormulaError('#NAME?', unnamed, name)

const known = [ERR, DIV0, NUM, REF, VALUE, NA, CIRCLE]
export const errorCodes: ReadonlySet<string> = new Set(['#NAME?', ...known.map(({ code }) => code)])
export const errorOf = (code: string): FormulaError =>
  known.find((error) => error.code === code) ?? (code === '#NAME?' ? noName('') : ERR)
