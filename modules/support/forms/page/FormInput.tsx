import { useId, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { choicesOf, type ContactFormField, type FormSettings } from '~/packages/core/forms/contactForm'
import { autoCompleteOf, inputTypes } from '~/packages/core/forms/fieldHints'
import { classes } from '~/shared/ui/classes'

export type EntryProps = {
  field: ContactFormField
  value: string | boolean
  problem?: string
  settings: FormSettings
  onChange: (value: string | boolean) => void
  onBlur?: () => void
}

/** Whatever stands below a field, and what screen readers are told with it. */
function useNotes({ field: { help, required }, problem }: EntryProps) {
  const id = useId()
  const control = {
    id,
    'aria-invalid': problem ? true : undefined,
    'aria-describedby': [help && `${id}-help`, problem && `${id}-problem`].filter(Boolean).join(' ') || undefined,
    'aria-required': required || undefined,
  }
  const notes = (
    <>
      {help && (
        <p id={`${id}-help`} className="contact-form-help">
          {help}
        </p>
      )}
      {problem && (
        <p id={`${id}-problem`} role="alert" className="contact-form-problem">
          {problem}
        </p>
      )}
    </>
  )
  return { id, control, notes }
}

const Required = ({ field, settings }: Pick<EntryProps, 'field' | 'settings'>): ReactNode =>
  field.required && settings.requiredIndicator && <span aria-hidden> {settings.requiredIndicator}</span>

/** One field of a form, as visitors fill it in. */
export function FormInput(props: EntryProps) {
  const { field, settings } = props
  const { id, control, notes } = useNotes(props)
  const isBeside = settings.labelPosition === 'start' && settings.showLabels && field.type !== 'checkbox'
  if (field.type === 'checkbox') return <Tick {...props} control={control} notes={notes} />
  if (field.type === 'multiselect') return <Ticks {...props} notes={notes} isBeside={isBeside} />
  return (
    <div className={classes(isBeside && 'is-beside')}>
      <label htmlFor={id} className={settings.showLabels ? 'contact-form-label' : 'sr-only'}>
        {field.label}
        <Required {...{ field, settings }} />
      </label>
      <Control {...props} control={control} />
      {notes}
    </div>
  )
}

type ControlProps = EntryProps & { control: ReturnType<typeof useNotes>['control'] }

function Control({ field, value, settings, onChange, onBlur, control }: ControlProps) {
  const { t } = useTranslation('forms')
  const { type, options, validation } = field
  const common = {
    ...control,
    name: field.key,
    className: 'contact-form-input',
    value: String(value || ''),
    onBlur,
    // Without labels the field itself says what belongs there.
    placeholder: field.placeholder || (settings.showLabels ? undefined : field.label),
  }
  if (type === 'textarea') {
    return <textarea {...common} rows={5} onChange={({ target }) => onChange(target.value)} />
  }
  if (type === 'select') {
    return (
      <select {...common} onChange={({ target }) => onChange(target.value)}>
        <option value="">{field.placeholder || t('choose', 'Choose')}</option>
        {options.map((option) => (
          <option key={option}>{option}</option>
        ))}
      </select>
    )
  }
  return (
    <input
      {...common}
      type={inputTypes[type] ?? 'text'}
      inputMode={type === 'number' ? 'decimal' : undefined}
      min={validation.min}
      max={validation.max}
      autoComplete={autoCompleteOf(field)}
      onChange={({ target }) => onChange(target.value)}
    />
  )
}

function Tick({ field, settings, value, onChange, onBlur, control, notes }: ControlProps & { notes: ReactNode }) {
  return (
    <div>
      <label className="contact-form-choice">
        <input
          {...control}
          type="checkbox"
          name={field.key}
          checked={value === true}
          onBlur={onBlur}
          onChange={({ target }) => onChange(target.checked)}
        />
        <b className="font-normal">
          {field.label}
          <Required {...{ field, settings }} />
        </b>
      </label>
      {notes}
    </div>
  )
}

function Ticks(props: EntryProps & { notes: ReactNode; isBeside: boolean }) {
  const { field, settings, value, onChange, notes, isBeside } = props
  const chosen = choicesOf(value)
  const toggle = (option: string, isOn: boolean) =>
    onChange(field.options.filter((one) => (one === option ? isOn : chosen.includes(one))).join('\n'))
  return (
    <fieldset className={classes(isBeside && 'is-beside')}>
      <legend className={settings.showLabels ? 'contact-form-label' : 'sr-only'}>
        {field.label}
        <Required {...{ field, settings }} />
      </legend>
      <div>
        {field.options.map((option) => (
          <label key={option} className="contact-form-choice">
            <input
              type="checkbox"
              name={field.key}
              checked={chosen.includes(option)}
              onChange={({ target }) => toggle(option, target.checked)}
            />
            <b className="font-normal">{option}</b>
          </label>
        ))}
      </div>
      {notes}
    </fieldset>
  )
}
