import type { Book } from '~/modules/sheets/book/openBook'
import type { Results } from '~/modules/sheets/calculation/calculate'
import { formatValue } from '~/modules/sheets/formats/formatValue'
import { FormulaError } from '~/modules/sheets/formulas/errors'
import { toShownFormula } from '~/modules/sheets/formulas/storedFormula'
import type { Value } from '~/modules/sheets/formulas/values'
import { cellAt, type OpenSheet } from '~/modules/sheets/model/openSheet'
import type { CellFormat, ConditionalFormat, RichTextRun } from '~/modules/sheets/model/sheet'
import { linkOfText, readSetLink } from '~/modules/sheets/links/linkOfText'
import { translations } from '~/packages/core/translations'
import { withRules } from './cellFormat'
import { type Align, alignRules, cellRules, textRules } from './cellStyle'
import { surelyFits, textWidth, usualSize } from './measure'

export type Shown = Pick<Book, 'workbook' | 'customs'> & { calculation: Results }

/** What a cell looks like. */
export type Look = {
  text: string
  runs?: RichTextRun[]
  rules: string
  isBroken: boolean
  /** Stands elsewhere than in the middle, or in several lines. */
  isPlaced: boolean
  /** Surely lies within the cell, so that nothing has to be cut off. */
  fits?: boolean
  /** A text that goes on over empty neighbours, with the room that it wants. */
  wanted?: number
  /** Where its words lead. */
  link?: string
  /** Explains what the cell shows, to whoever points at it. */
  tip?: string
}

const padding = 12

const reasonOf = ({ reason, subject }: FormulaError) =>
  translations.t(reason.key, reason.english, { name: subject ?? '' })

/** Numbers and days stand at the end, as all columns of numbers do. */
export function alignOf(value: Value, format: CellFormat | undefined): Align {
  if (format?.align) return format.align
  if (typeof value === 'number' && format?.numberFormat !== 'text') return 'right'
  return value instanceof FormulaError ? 'center' : 'left'
}

export function shownText({ calculation, customs }: Shown, sheet: OpenSheet, row: number, col: number): string {
  return formatValue(calculation.valueAt(sheet, row, col), calculation.formatAt(sheet, row, col), customs)
}

/** Where the words of a cell lead: by a link of its own, or as they are an address. */
export function linkOf({ calculation }: Pick<Shown, 'calculation'>, sheet: OpenSheet, row: number, col: number) {
  const set = calculation.linkAt(sheet, row, col)
  const value = set === undefined ? calculation.valueAt(sheet, row, col) : undefined
  return set === undefined ? (typeof value === 'string' ? linkOfText(value) : undefined) : readSetLink(set)
}

export function lookOf(
  book: Shown,
  sheet: OpenSheet,
  row: number,
  col: number,
  width: number,
  rules: ConditionalFormat[],
): Look | undefined {
  const { workbook, calculation, customs } = book
  const cell = cellAt(sheet, row, col)
  const value = cell ? calculation.valueAt(sheet, row, col) : null
  const set = calculation.formatAt(sheet, row, col)
  const format = rules.length > 0 || set?.numberCode ? withRules(set, rules, row, col, value) : set
  if (!cell && !format) return undefined
  const showsFormula = cell?.formula !== undefined && sheet.settings.get('showsFormulas') === true
  const text = showsFormula ? toShownFormula(cell.formula ?? '', sheet, workbook) : formatValue(value, format, customs)
  const align = showsFormula ? 'left' : alignOf(value, format)
  const css = [format ? cellRules(format) : '', alignRules(align)].filter(Boolean).join(';')
  const isBroken = format?.wrap === 'wrap' || text.includes('\n')
  const isPlaced = isBroken || format?.verticalAlign !== undefined
  const look: Look = {
    text,
    rules: css,
    isBroken,
    isPlaced,
    runs: typeof value === 'string' ? cell?.richText : undefined,
    link: cell && !showsFormula && value !== null ? linkOf(book, sheet, row, col) : undefined,
  }
  if (value instanceof FormulaError && !showsFormula) return { ...look, tip: reasonOf(value) }
  if (isBroken) return look
  const fits = !look.runs && (format?.fontSize ?? usualSize) <= usualSize
  if (surelyFits(text, width - padding, format)) return { ...look, fits }
  const wanted = textWidth(text, format) + padding
  if (wanted <= width) return { ...look, fits }
  if (typeof value === 'number' && !showsFormula && (format?.numberFormat ?? 'general') === 'general') {
    // A long number shows as many decimals as have room.
    for (let decimalPlaces = 8; decimalPlaces >= 0 && format?.decimalPlaces === undefined; decimalPlaces--) {
      const shorter = formatValue(Number(value.toFixed(decimalPlaces)), format, customs)
      if (textWidth(shorter, format) + padding <= width) return { ...look, text: shorter }
    }
  }
  // Half a number would be read as another one.
  if (typeof value === 'number' && !showsFormula)
    return { ...look, text: '#'.repeat(Math.max(1, Math.floor((width - padding) / 9))), tip: text }
  return align === 'left' && format?.wrap !== 'clip' ? { ...look, wanted } : look
}

export const drawRuns = (runs: RichTextRun[]): HTMLElement => {
  const whole = document.createElement('span')
  for (const { text, ...style } of runs) {
    const run = document.createElement('span')
    run.textContent = text
    run.style.cssText = textRules(style)
    whole.append(run)
  }
  return whole
}
