import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DatePicker } from '~/shared/ui/DatePicker'
import { FilterChip } from '~/shared/ui/FilterChip'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { cellDisplayText, type Writing } from './cells/cellText'
import { isResting, needsValue, operatorName, operatorsOf } from './columns'
import { type Cell, dayIn, type Filter, optionsOf, type Property } from './databases'

type Props = {
  filters: Filter[]
  properties: Property[]
  writing: Writing
  openFilter: number | undefined
  onOpenFilter: (place: number | undefined) => void
  onChange: (filters: Filter[]) => void
}

/** What narrows the rows. One whose value is not chosen yet has no effect. */
export function FilterChips({ filters, properties, writing, openFilter, onOpenFilter, onChange }: Props) {
  const { t } = useTranslation('kb')
  return filters.map((filter, index) => {
    const property = properties.find(({ id }) => id === filter.property_id)
    if (!property) return null
    const change = (next: Partial<Filter>) => onChange(filters.with(index, { ...filter, ...next }))
    const value = filter.value === undefined || filter.value === null ? '…' : textOf(filter.value, property, writing)
    const name = operatorName(filter.operator, t)
    return (
      <FilterChip
        key={index}
        label={property.name}
        value={needsValue(filter.operator) ? `${name} ${value}` : name}
        isResting={isResting(filter)}
        isOpen={index === openFilter}
        onOpenChange={(isOpen) => onOpenFilter(isOpen ? index : undefined)}
        onRemove={() => onChange(filters.toSpliced(index, 1))}
      >
        <div className="flex flex-col gap-3">
          <Select
            label={t('database.condition', 'Condition')}
            hideLabel
            options={operatorsOf(property).map((one) => ({ value: one, label: operatorName(one, t) }))}
            value={filter.operator}
            onChange={(operator) => change({ operator })}
          />
          {needsValue(filter.operator) && (
            // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- it hears Enter on its way up from the field
            <div
              ref={startThere}
              onKeyDown={({ key, target, nativeEvent: { isComposing } }) => {
                const isTyped = target instanceof HTMLInputElement && property.field_type !== 'date'
                if (key === 'Enter' && isTyped && !isComposing) onOpenFilter(undefined)
              }}
            >
              <ValueField property={property} value={filter.value} onChange={(next) => change({ value: next })} />
            </div>
          )}
        </div>
      </FilterChip>
    )
  })
}

/** The condition is mostly right: one begins with the value. */
const startThere = (box: HTMLElement | null) => box?.querySelector<HTMLElement>('input, [role=combobox]')?.focus()

const textOf = (value: Cell, property: Property, writing: Writing) =>
  cellDisplayText(property.field_type === 'multi_select' ? ([value].flat() as string[]) : value, property, writing)

type FieldProps = { property: Property; value: Cell | null | undefined; onChange: (value: Cell | null) => void }

function ValueField({ property, value, onChange }: FieldProps) {
  const { t } = useTranslation('kb')
  const label = t('database.value', 'Value')
  switch (property.field_type) {
    case 'number':
      return (
        <NumberField
          label={label}
          hideLabel
          decimals={10}
          value={typeof value === 'number' ? value : null}
          onChange={onChange}
        />
      )
    case 'date':
      return <DatePicker label={label} hideLabel value={dayIn(value) ?? null} onChange={onChange} />
    case 'select':
    case 'status':
    case 'multi_select':
      return (
        <Select
          label={label}
          hideLabel
          options={optionsOf(property).map(({ id, name }) => ({ value: id, label: name }))}
          value={typeof value === 'string' ? value : null}
          onChange={onChange}
        />
      )
    default:
      return <TextField label={label} hideLabel value={typeof value === 'string' ? value : ''} onChange={onChange} />
  }
}
