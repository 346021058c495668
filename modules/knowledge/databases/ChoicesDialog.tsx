import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'
import { type Option, optionsOf, type Property } from './databases'

type Props = {
  property: Property
  /** Called for each choice that has another name or colour. */
  onSave: (option: Option, previous: Option) => void
  onClose: () => void
}

/** The choices of a column, with their names and colours. */
export function ChoicesDialog({ property, onSave, onClose }: Props) {
  const { t } = useTranslation('kb')
  const [options, setOptions] = useState(() => optionsOf(property))
  const change = (index: number, next: Partial<Option>) =>
    setOptions((before) => before.map((one, at) => (at === index ? { ...one, ...next } : one)))
  return (
    <Dialog
      size="sm"
      title={t('database.choicesOf', 'Choices of {{column}}', { column: property.name })}
      onClose={onClose}
      action={{
        label: t('common:save', 'Save'),
        disabled: options.some(({ name }) => !name.trim()),
        onClick: () => {
          for (const previous of optionsOf(property)) {
            const now = options.find(({ id }) => id === previous.id)
            if (now && (now.name.trim() !== previous.name || now.color !== previous.color))
              onSave({ ...now, name: now.name.trim() }, previous)
          }
          onClose()
        },
      }}
    >
      <ul className="flex flex-col gap-2">
        {options.map(({ id, name, color }, index) => (
          <li key={id} className="flex items-center gap-2">
            <ColorPicker
              label={t('database.colorOf', 'Color of {{choice}}', { choice: name })}
              hideLabel
              onlySwatch
              value={color}
              onChange={(next) => change(index, { color: next })}
            />
            <div className="flex-1">
              <TextField
                label={t('name', 'Name')}
                hideLabel
                value={name}
                onChange={(next) => change(index, { name: next })}
              />
            </div>
          </li>
        ))}
      </ul>
    </Dialog>
  )
}
