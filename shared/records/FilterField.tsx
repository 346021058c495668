import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useFormerPeople } from '~/shared/people/useFormerPeople'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DateRangePicker } from '~/shared/ui/DateRangePicker'
import type { Option } from '~/shared/ui/options'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { listModes, readSpan, writeSpan, type Filter } from './filters'
import { useSettledText } from './useSettledText'

type Props = {
  filter: Filter
  values: string[]
  /** Choices that the backend holds. */
  options?: Option[]
  onChange: (values: string[]) => void
}

/** The button that was pressed for it is gone, and the focus would be lost with it. */
const focusFirstField = (place: HTMLElement | null) => place?.querySelector<HTMLElement>('input, button')?.focus()

/** Where the value of a filter is chosen. */
export const FilterField = (props: Props) => (
  <div ref={focusFirstField}>
    <Field {...props} />
  </div>
)

function Field({ filter, values, options, onChange }: Props) {
  const { t } = useTranslation()
  const people = useWorkspacePeople()
  const former = useFormerPeople(filter.kind === 'person')
  const label = t(filter.label.key, filter.label.english)
  const one = (value: string) => onChange(value ? [value] : [])
  const text = useSettledText(values[0] ?? '', one)
  switch (filter.kind) {
    case 'text':
      return <TextField {...text} label={label} autoFocus />
    case 'days':
      return <DateRangePicker label={label} value={readSpan(values[0])} onChange={(span) => one(writeSpan(span))} />
    case 'person': {
      const others = options?.map(({ value, label: name }) => ({ id: value, name })) ?? []
      const all = [...others, ...people, ...former]
      return <PersonPicker multiple label={label} people={all} value={values} onChange={onChange} />
    }
    case 'lists':
      return <ListsField label={label} values={values} options={options ?? []} onChange={onChange} />
    case 'choice': {
      const choices =
        options ??
        filter.choices?.map(({ value, label: words }) => ({ value, label: t(words.key, words.english) })) ??
        []
      if (filter.isSingle) {
        return <RadioGroup label={label} options={choices} value={values[0]} onChange={one} />
      }
      return (
        <>
          <CheckboxList label={label} options={choices} values={values} onChange={onChange} />
          {options?.length === 0 && (
            <p className="text-sm text-muted-foreground">{t('filters.noChoices', 'Nothing here yet')}</p>
          )}
        </>
      )
    }
  }
}

type ListProps = { label: string; options: Option[]; values: string[]; onChange: (values: string[]) => void }

function CheckboxList({ label, options, values, onChange }: ListProps) {
  const toggle = (value: string, isOn: boolean) =>
    onChange(isOn ? [...values, value] : values.filter((other) => other !== value))
  return (
    <fieldset className="grid gap-2.5">
      {label && <legend className="mb-3 text-sm font-medium">{label}</legend>}
      {options.map((option) => (
        <Checkbox
          key={option.value}
          label={option.label}
          value={values.includes(option.value)}
          onChange={(isOn) => toggle(option.value, isOn)}
        />
      ))}
    </fieldset>
  )
}

/** Whether records stand in some lists, in all of them or in none. */
function ListsField({ label, options, values, onChange }: ListProps) {
  const { t } = useTranslation()
  const [mode = 'in_any', ...lists] = values
  return (
    <div className="grid gap-3">
      <Select
        label={label}
        options={listModes.map(({ value, label: words }) => ({ value, label: t(words.key, words.english) }))}
        value={mode}
        onChange={(next) => onChange([next, ...lists])}
      />
      {listModes.find(({ value }) => value === mode)?.needsLists && (
        <CheckboxList label="" options={options} values={lists} onChange={(next) => onChange([mode, ...next])} />
      )}
    </div>
  )
}
