import { colorByCode } from '~/modules/sheets/formats/writeByCode'
import { matchesCriterion } from '~/modules/sheets/formulas/criteria'
import { FormulaError } from '~/modules/sheets/formulas/errors'
import { toText, type Value } from '~/modules/sheets/formulas/values'
import { isWithin } from '~/modules/sheets/model/address'
import { cellAt, type OpenSheet } from '~/modules/sheets/model/openSheet'
import type { CellFormat, ConditionalFormat } from '~/modules/sheets/model/sheet'

/** Looks that lie over each other, the last one on top. A kind of numbers hides the code of those below. */
export function joinFormats(...formats: (CellFormat | undefined)[]): CellFormat {
  const kind = formats.findLast((format) => format?.numberFormat)
  return Object.assign({}, ...formats, kind && !kind.numberCode && { numberCode: undefined })
}

/**
 * The look that was set for a cell: its own lies over that of its row, its column and the sheet. The look of a result is worked out:
 * whatever shows cells asks the calculation for it.
 */
export function formatAt(
  sheet: OpenSheet,
  row: number,
  col: number,
  own = cellAt(sheet, row, col)?.format,
): CellFormat | undefined {
  const ofRow = sheet.rows.formats.size > 0 ? sheet.rows.formats.get(sheet.rows.idAt(row)) : undefined
  const ofCol = sheet.cols.formats.size > 0 ? sheet.cols.formats.get(sheet.cols.idAt(col)) : undefined
  const usual = sheet.settings.get('defaultFormat') as CellFormat | undefined
  return ofRow || ofCol || usual ? joinFormats(usual, ofCol, ofRow, own) : own
}

const isEmpty = (value: Value) => value === null || value === ''

export function ruleHolds({ when, value: limit = '', upTo = '' }: ConditionalFormat, value: Value): boolean {
  if (when === 'empty') return isEmpty(value)
  if (when === 'filled') return !isEmpty(value)
  if (isEmpty(value) || value instanceof FormulaError) return false
  if (when === 'above') return matchesCriterion(value, `>${limit}`)
  if (when === 'below') return matchesCriterion(value, `<${limit}`)
  if (when === 'between') return matchesCriterion(value, `>=${limit}`) && matchesCriterion(value, `<=${upTo}`)
  const [text, wanted] = [toText(value).toLowerCase(), limit.toLowerCase()]
  if (when === 'contains') return wanted !== '' && text.includes(wanted)
  return (text === wanted) === (when === 'equal')
}

/** What rules and the code of its number add to the look of a cell for as long as it holds what it does. */
export function withRules(
  format: CellFormat | undefined,
  rules: ConditionalFormat[],
  row: number,
  col: number,
  value: Value,
) {
  const textColor = format?.numberCode && colorByCode(value, format.numberCode)
  let look = textColor ? { ...format, textColor } : format
  for (const rule of rules) if (isWithin(row, col, rule) && ruleHolds(rule, value)) look = { ...look, ...rule.format }
  return look
}
