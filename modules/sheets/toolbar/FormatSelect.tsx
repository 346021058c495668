/*
 * Shows the number format of the chosen cell as one select and applies a choice to the whole
 * chosen area. Kind, date pattern and currency are packed into a single string: `valueOf` builds
 * it from a format and `changesOf` takes it apart again. The options use the same spelling, so a
 * change to one of the three has to be made in all.
 */
import { chosenArea } from '~/modules/sheets/book/choose'
import { formatCells } from '~/modules/sheets/commands/formats'
import { formatDateValue, serialNow } from '~/modules/sheets/formats/dates'
import { usualDateFormat } from '~/modules/sheets/formats/customs'
import type { CellFormat, NumberFormatKind } from '~/modules/sheets/model/sheet'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { currenciesWith } from '~/shared/ui/currencies'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'

const kinds: [NumberFormatKind, ReturnType<typeof text>][] = [
  ['general', text('sheets:kind.general', 'Automatic')],
  ['number', text('sheets:kind.number', 'Number')],
  ['currency', text('sheets:kind.currency', 'Currency')],
  ['accounting', text('sheets:kind.accounting', 'Accounting')],
  ['percent', text('sheets:kind.percent', 'Percent')],
  ['scientific', text('sheets:kind.scientific', 'Scientific')],
  ['time', text('sheets:kind.time', 'Time')],
  ['fraction', text('sheets:kind.fraction', 'Fraction')],
  ['text', text('sheets:kind.text', 'Text')],
]

/**
 * A number code outranks everything else. Currency EUR gives "currency EUR", while a currency
 * format that names none gives plain "currency", the entry among the kinds.
 */
const valueOf = ({ numberFormat = 'general', dateFormat, numberCode, currency }: CellFormat) => {
  if (numberCode) return `code ${numberCode}`
  if (numberFormat === 'date') return `date ${dateFormat ?? 'DD/MM/YYYY'}`
  return numberFormat === 'currency' && currency ? `currency ${currency}` : numberFormat
}

/** What a choice sets. The rest of the look stays, but not the decimals of another kind. */
function changesOf(chosen: string) {
  // Choosing the cell's own code again changes nothing. Every other choice names all five fields,
  // so no old pattern, currency or code is left behind.
  if (chosen.startsWith('code ')) return {}
  // Date patterns contain spaces: "date D MMM YYYY" splits into four parts, and the last three are
  // joined again.
  const [kind = 'general', ...detail] = chosen.split(' ')
  return {
    numberFormat: kind === 'general' ? undefined : (kind as NumberFormatKind),
    dateFormat: kind === 'date' ? detail.join(' ') : undefined,
    currency: kind === 'currency' ? detail[0] : undefined,
    decimalPlaces: undefined,
    numberCode: undefined,
  }
}

/** How numbers and days of the chosen cells are written. */
export function FormatSelect({ format }: { format: CellFormat }) {
  const { t } = useTranslation('sheets')
  const { book, focusGrid } = useSheetEditor()
  const { locale, currency } = book.customs
  const value = valueOf(format)
  // The set drops the cell's own pattern where it is offered anyway; the empty string for none is
  // filtered out below.
  const patterns = [
    ...new Set([
      usualDateFormat(locale),
      'D MMM YYYY',
      'D MMMM YYYY',
      'MMMM YYYY',
      'YYYY-MM-DD',
      format.dateFormat ?? '',
    ]),
  ]
  // The whole part of the serial is the day, so each pattern is shown with today's date as its
  // example.
  const today = Math.floor(serialNow())
  const options: Option[] = [
    // As the file has it that the cell comes from.
    ...(format.numberCode ? [{ value, label: format.numberCode }] : []),
    ...kinds.map(([kind, label]) => ({ value: kind, label: t(label.key, label.english) })),
    ...patterns.filter(Boolean).map((pattern) => ({
      value: `date ${pattern}`,
      label: formatDateValue(today, pattern, locale),
      group: t('dates', 'Dates'),
    })),
    ...currenciesWith(...new Set([format.currency ?? currency, currency]))
      .slice(0, 14)
      .map((code) => ({ value: `currency ${code}`, label: code, group: t('currencies', 'Currencies') })),
  ]
  return (
    <div className="w-28">
      <Select
        label={t('numberFormat', 'Number format')}
        hideLabel
        size="sm"
        options={options}
        value={value}
        onChange={(chosen) => {
          formatCells(book, chosenArea(book), changesOf(chosen))
          focusGrid()
        }}
      />
    </div>
  )
}
