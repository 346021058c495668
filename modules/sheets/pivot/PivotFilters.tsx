import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Text, text } from '~/packages/core/text'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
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

const shown = (value: PivotFilterValue) => (typeof value === 'object' ? (value?.join(', ') ?? '') : String(value ?? ''))

/** Several values have commas between them; numbers among them are meant as numbers. */
const read = (typed: string, operator: PivotFilter['operator']): PivotFilterValue =>
  operator === 'in'
    ? typed.split(',').flatMap((part) => {
        const plain = part.trim()
        return plain !== '' && Number.isFinite(Number(plain)) ? [plain, Number(plain)] : [plain]
      })
    : typed

function FilterRow({ filter, onChange }: { filter: PivotFilter; onChange: (filter: PivotFilter) => void }) {
  const { t } = useTranslation('sheets')
  const { field, operator, value } = filter
  const [typed, setTyped] = useState(() => shown(typeof value === 'object' ? [...new Set(value?.map(String))] : value))
  const keep = () => {
    if (shown(read(typed, operator)) !== shown(value)) onChange({ ...filter, value: read(typed, operator) })
  }
  return (
    <div className="grid grid-cols-2 items-end gap-2">
      <Select
        size="sm"
        label={field}
        value={operator}
        onChange={(next) => onChange({ field, operator: next, value: read(typed, next) })}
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
  onChange,
}: {
  filters: PivotFilter[]
  onChange: (filters: PivotFilter[]) => void
}) {
  return (
    <div className="grid gap-2 border-b px-4 py-3">
      {filters.map((filter, at) => (
        <FilterRow
          // Their order is all that tells two of one field apart.
          // oxlint-disable-next-line react/no-array-index-key
          key={`${filter.field} ${at}`}
          filter={filter}
          onChange={(next) => onChange(filters.map((one, place) => (place === at ? next : one)))}
        />
      ))}
    </div>
  )
}
