/*
 * Shows a row for each filter of a pivot table, with a choice of operator and an input for the
 * value. The stored value is written out as text when a row mounts, and from then on the row holds
 * that text itself. On blur, on Enter or with another operator the text is read back into a value,
 * by the look of the field and the customs of the book. The changed filter then replaces the one
 * at its place in a new list.
 */
import { useState } from 'react'
import { hasDecimalComma } from '~/modules/sheets/formats/customs'
import type { Customs } from '~/modules/sheets/formats/formatValue'
import { editedText, readTyped } from '~/modules/sheets/formats/readTyped'
import type { CellFormat } from '~/modules/sheets/model/sheet'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { dayKey, dayOfKey, isDay, type LookOf } from './fieldLooks'
import { filterOperators, type PivotFilter, type PivotFilterValue } from './pivotConfig'

const words: Record<PivotFilter['operator'], Text> = {
  eq: text('sheets:pivot.eq', 'is'),
  neq: text('sheets:pivot.neq', 'is not'),
  gt: text('sheets:pivot.gt', 'is above'),
  gte: text('sheets:pivot.gte', 'is at least'),
  lt: text('sheets:pivot.lt', 'is below'),
  lte: text('sheets:pivot.lte', 'is at most'),
  in: text('sheets:pivot.in', 'is one of'),
  contains: text('sheets:pivot.contains', 'contains'),
}

type Reader = { look: CellFormat | undefined; customs: Customs }

/** What somebody typed, as the cells of the field hold it. Several values have commas between them, semicolons where those stand in numbers. */
function read(typed: string, operator: PivotFilter['operator'], { look, customs }: Reader): PivotFilterValue {
  // A field without a look takes the text as it was typed; otherwise it is read as if typed into a
  // cell of that look.
  const valueOf = (text: string) => (look ? (readTyped(text, customs, look).value ?? '') : text)
  // With a decimal comma, a comma right before a digit belongs to a number: "1,5; 2" gives "1,5"
  // and "2", and "a, b" still gives two parts.
  if (operator === 'in')
    return typed.split(hasDecimalComma(customs.locale) ? /;|,(?!\d)/ : ',').map((part) => valueOf(part.trim()))
  const value = valueOf(typed)
  if (operator !== 'contains' || typeof value === 'string') return value
  // Searching inside a value needs text, so a number that was read becomes text again, a day by
  // way of its key.
  return isDay(look) ? dayKey(value) : String(value)
}

function write(value: PivotFilterValue, { look, customs }: Reader): string {
  const textOf = (one: string | number) => {
    const held = isDay(look) ? dayOfKey(one) : one
    return typeof held === 'number' ? editedText(held, look, customs) : held
  }
  // Null is an object too, so it goes on to the list below, where it gives no parts and thus an
  // empty text.
  if (typeof value !== 'object') return textOf(value ?? '')
  // Values that look the same when written are shown once. The separator has to be one that the
  // reader above splits at.
  return [...new Set(value?.map(textOf))].join(hasDecimalComma(customs.locale) ? '; ' : ', ')
}

type RowProps = { filter: PivotFilter; reader: Reader; onChange: (filter: PivotFilter) => void }

function FilterRow({ filter, reader, onChange }: RowProps) {
  const { t } = useTranslation('sheets')
  const { field, operator, value } = filter
  // Computed at mount only, so a later value from outside does not overwrite what is being typed.
  const [typed, setTyped] = useState(() => write(value, reader))
  const keep = () => {
    const next = read(typed, operator, reader)
    // Lists are new arrays at each reading, so they are compared by content. Leaving the input
    // without a change then reports nothing.
    if (JSON.stringify(next) !== JSON.stringify(value)) onChange({ ...filter, value: next })
  }
  return (
    <div className="grid grid-cols-2 items-end gap-2">
      <Select
        size="sm"
        label={field}
        value={operator}
        onChange={(next) => onChange({ field, operator: next, value: read(typed, next, reader) })}
        options={filterOperators.map((one) => ({ value: one, label: t(words[one].key, words[one].english) }))}
      />
      <TextField
        size="sm"
        hideLabel
        label={t('pivot.filterValue', 'Value for {{field}}', { field })}
        value={typed}
        onChange={setTyped}
        onBlur={keep}
        onKeyDown={(event) => event.key === 'Enter' && keep()}
      />
    </div>
  )
}

/** Only rows of the source that pass all of them count. */
export function PivotFilters({
  filters,
  lookOf,
  onChange,
}: {
  filters: PivotFilter[]
  lookOf: LookOf
  onChange: (filters: PivotFilter[]) => void
}) {
  const { customs } = useSheetEditor().book
  return (
    <div className="grid gap-2 border-b px-4 py-3">
      {filters.map((filter, at) => (
        <FilterRow
          // Their order is all that tells two of one field apart.
          // oxlint-disable-next-line react/no-array-index-key
          key={`${filter.field} ${at}`}
          filter={filter}
          reader={{ look: lookOf(filter.field), customs }}
          onChange={(next) => onChange(filters.map((one, place) => (place === at ? next : one)))}
        />
      ))}
    </div>
  )
}
