import { writePercent } from '~/packages/core/languages/writePercent'
import { comma } from '~/packages/core/languages/comma'
import { shortDay } from '~/shared/ui/days'
import { writeExactly } from '~/shared/ui/money'
import { type Cell, dayIn, optionOf, type Property } from '~/modules/knowledge/databases/databases'

/** How whoever reads them writes numbers and days, and the money of their workspace. */
export type Writing = { locale: string; today: string; currency?: string }

export function writeNumber(value: number, { config }: Property, { locale, currency }: Writing): string {
  if (config.format === 'percent') return writePercent(value, locale)
  if (config.format !== 'currency') return value.toLocaleString(locale)
  return currency ? writeExactly(value, currency, locale) : `$${value.toLocaleString(locale)}`
}

const textOf = (value: Cell) => (typeof value === 'object' ? '' : String(value))

/** What stands in a cell, to be read. */
export function cellDisplayText(value: Cell | null | undefined, property: Property, writing: Writing): string {
  if (value === null || value === undefined) return ''
  switch (property.field_type) {
    case 'date': {
      const day = dayIn(value)
      return day ? shortDay(day, writing.locale, writing.today) : textOf(value)
    }
    case 'select':
    case 'status':
      return optionOf(property, value)?.name ?? textOf(value)
    case 'multi_select':
      return [value]
        .flat()
        .flatMap((id) => optionOf(property, id)?.name ?? [])
        .join(comma())
    case 'checkbox':
      return value === true ? '✓' : ''
    case 'number':
      return typeof value === 'number' ? writeNumber(value, property, writing) : textOf(value)
    default:
      return textOf(value)
  }
}
