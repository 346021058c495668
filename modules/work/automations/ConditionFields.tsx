/*
 * Edits the conditions of a step: which field is compared, how, and with what. Each row hands a
 * whole new condition upwards, and ConditionFields puts it into a new config, so no values are
 * held here. The choices build on each other: the field decides the operators, and field and
 * operator together decide whether a value is asked for and by which control. ValueField can also
 * be used without the rows, and deals in strings whatever the type of the field.
 */
import { Plus, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ContextField } from '~/packages/core/automations/catalogueItems'
import { conditionOperatorsFor, needsValue } from '~/packages/core/automations/conditions'
import type { Condition, NodeConfig } from '~/packages/core/automations/workflowNode'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { IconButton } from '~/shared/ui/IconButton'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { useValueName, useValueOptions } from './useValueOptions'

type Props = { config: NodeConfig; fields: ContextField[]; disabled: boolean; onChange: (config: NodeConfig) => void }

export function ConditionFields({ config, fields, disabled, onChange }: Props) {
  const { t } = useTranslation('automations')
  // A config without conditions is shown as an empty list, and the first added condition creates
  // the array.
  const conditions = config.conditions ?? []
  // Replaces the list and keeps the rest of the config. The callers build a new array with with,
  // toSpliced or a spread, so the array in the config is never changed in place. The last
  // remaining condition gets no onRemove, so the list cannot be emptied here. The choice between
  // all and any appears from two conditions on, and all holds while nothing is chosen.
  const set = (next: Condition[]) => onChange({ ...config, conditions: next })
  return (
    <>
      {conditions.map((condition, index) => (
        <ConditionRow
          // oxlint-disable-next-line react/no-array-index-key -- they have no names, and the fields keep nothing
          key={index}
          condition={condition}
          fields={fields}
          disabled={disabled}
          onChange={(next) => set(conditions.with(index, next))}
          onRemove={conditions.length > 1 ? () => set(conditions.toSpliced(index, 1)) : undefined}
        />
      ))}
      {!disabled && (
        <div>
          <Button size="sm" icon={Plus} onClick={() => set([...conditions, { field: '', operator: '' }])}>
            {t('condition.add', 'Add condition')}
          </Button>
        </div>
      )}
      {conditions.length > 1 && (
        <SegmentedRadioGroup
          disabled={disabled}
          label={t('condition.match', 'It fits when')}
          options={[
            { value: 'all', label: t('condition.all', 'All are true') },
            { value: 'any', label: t('condition.any', 'One is true') },
          ]}
          value={config.match ?? 'all'}
          onChange={(match) => onChange({ ...config, match })}
        />
      )}
      <SegmentedRadioGroup
        disabled={disabled}
        label={t('condition.else', 'Otherwise')}
        options={[
          { value: 'stop', label: t('condition.stop', 'End here') },
          { value: 'branch', label: t('condition.branch', 'Do something else') },
        ]}
        value={config.branch_mode ? 'branch' : 'stop'}
        onChange={(mode) => onChange({ ...config, branch_mode: mode === 'branch' })}
      />
    </>
  )
}

type RowProps = {
  condition: Condition
  fields: ContextField[]
  disabled: boolean
  onChange: (condition: Condition) => void
  /**
   * Left out when the row must stay, and the button for removing is then not drawn.
   */
  onRemove?: () => void
}

function ConditionRow({ condition, fields, disabled, onChange, onRemove }: RowProps) {
  const { t } = useTranslation('automations')
  // Undefined for a new row, whose field is empty, and for a field the steps before no longer
  // offer. Operator and value are then hidden, so a field has to be chosen first.
  const field = fields.find(({ key }) => key === condition.field)
  const operators = conditionOperatorsFor(field?.type ?? 'text')
  // Starts the condition over when another field is chosen. The old operator may not exist for the
  // new type, so the first one of that type is taken, and the old value is left out on purpose: a
  // date makes no sense against a number. An unknown key is treated as text.
  const choose = (key: string) => {
    const next = fields.find((one) => one.key === key)
    onChange({ field: key, operator: conditionOperatorsFor(next?.type ?? 'text')[0]?.value ?? '' })
  }
  return (
    <div className="grid gap-2 rounded-md bg-muted p-3">
      <div className="flex items-end gap-1">
        <Select
          label={t('condition.field', 'What')}
          disabled={disabled}
          options={fields.map(({ key, label }) => ({ value: key, label }))}
          value={condition.field}
          onChange={choose}
        />
        {onRemove && !disabled && (
          <IconButton icon={Trash2} label={t('condition.remove', 'Remove condition')} onClick={onRemove} />
        )}
      </div>
      {field && (
        <Select
          label={t('condition.operator', 'Compared how')}
          hideLabel
          disabled={disabled}
          options={operators.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
          value={condition.operator}
          onChange={(operator) => onChange({ ...condition, operator })}
        />
      )}
      {field && needsValue(condition.operator) && (
        <ValueField
          field={field}
          disabled={disabled}
          value={condition.value ?? ''}
          onChange={(value) => onChange({ ...condition, value })}
        />
      )}
    </div>
  )
}

/**
 * The value is a string for each type of field, with an empty string for nothing chosen. The
 * controls below translate to and from it.
 */
type ValueProps = { field: ContextField; value: string; disabled: boolean; onChange: (value: string) => void }

/** What a field is compared with: chosen where its values are known, else typed. */
export function ValueField({ field, value, disabled, onChange }: ValueProps) {
  const { t } = useTranslation('automations')
  // The hook gives a function, which is then asked for the choices of this field. Without a result
  // the control goes by the type of the field.
  const known = useValueOptions()(field)
  const valueName = useValueName()
  const look = { label: t('condition.value', 'Value'), hideLabel: true, disabled }
  // Options that come with the field itself go before those looked up in the workspace.
  if (field.options) return <Select {...look} options={field.options} value={value} onChange={onChange} />
  if (known) {
    // Earlier ones were written by name.
    const chosen = known.find((option) => option.value === value || option.label === value)
    // A stored value that matches no choice, such as one whose record is gone, is added as an
    // extra option, so it stays visible instead of looking empty. When a choice was found by its
    // label, its real value is handed to the box, and the stored name is replaced at the next
    // choice.
    const options = chosen || !value ? known : [...known, { value, label: valueName(field, value) }]
    return (
      <Combobox {...look} options={options} value={chosen?.value ?? value} onChange={(next) => onChange(next ?? '')} />
    )
  }
  if (field.type === 'date') {
    // The picker uses null for no day where the condition uses an empty string, so both directions
    // are translated.
    return <DatePicker {...look} value={value || null} onChange={(day) => onChange(day ?? '')} />
  }
  if (field.type === 'number') {
    // The empty string is caught first, because Number('') is 0 and an empty field would show a
    // zero. A real 0 survives the way back: it becomes "0", and only null or undefined becomes the
    // empty string.
    const number = value === '' ? null : Number(value)
    return <NumberField {...look} value={number} onChange={(next) => onChange(next?.toString() ?? '')} />
  }
  return <TextField {...look} value={value} onChange={onChange} />
}
