import { Eye, EyeOff, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { TagInput } from '~/shared/ui/TagInput'
import { TextField } from '~/shared/ui/TextField'
import { FieldTypeMenu } from './FieldTypeMenu'
import { OwnFieldInput } from './OwnFieldInput'
import { newOwnField, ownFieldTypes, type OwnField } from './ownFields'

type Props = { fields: OwnField[]; onChange: (fields: OwnField[]) => void }

/** What this product has beside the fields of all products: their names and values. */
export function OwnFieldsEditor({ fields, onChange }: Props) {
  const { t } = useTranslation('products')
  const change = (id: string, part: Partial<OwnField>) =>
    onChange(fields.map((field) => (field.id === id ? { ...field, ...part } : field)))
  return (
    <fieldset className="min-w-0">
      <legend className="float-start text-sm font-medium">{t('own.title', 'Own fields')}</legend>
      <div className="-me-2 -mt-1 flex justify-end">
        <FieldTypeMenu onAdd={(type) => onChange([...fields, newOwnField(type)])} />
      </div>
      {fields.length > 0 && (
        <ul className="mt-2 grid gap-4">
          {fields.map((field) => {
            const type = ownFieldTypes[field.type].label
            const name = field.label.trim() || t(type.key, type.english)
            return (
              <li
                key={field.id}
                className="grid grid-cols-[1fr_28px_28px] items-end gap-2 sm:grid-cols-[1fr_1fr_28px_28px]"
              >
                <TextField
                  hideLabel
                  label={t('own.name', 'Name of the field')}
                  placeholder={t('own.name', 'Name of the field')}
                  autoComplete="off"
                  value={field.label}
                  onChange={(label) => change(field.id, { label })}
                />
                <div className="max-sm:order-last max-sm:col-span-3">
                  <OwnFieldInput
                    hideLabel
                    label={name}
                    field={field}
                    value={field.value ?? null}
                    onChange={(value) => change(field.id, { value })}
                  />
                </div>
                <IconButton
                  icon={field.isInternal ? EyeOff : Eye}
                  size="sm"
                  label={
                    field.isInternal
                      ? t('own.internal', 'Only colleagues see this. Show it in shops')
                      : t('own.shown', 'Customers see this in shops. Keep it to colleagues')
                  }
                  onClick={() => change(field.id, { isInternal: !field.isInternal })}
                />
                <IconButton
                  icon={X}
                  size="sm"
                  label={t('own.remove', 'Remove {{name}}', { name })}
                  onClick={() => onChange(fields.filter(({ id }) => id !== field.id))}
                />
                {field.type === 'choice' && (
                  <div className="order-last col-span-2">
                    <TagInput
                      hideLabel
                      label={t('own.options', 'What there is to choose from')}
                      placeholder={t('own.options', 'What there is to choose from')}
                      value={field.options ?? []}
                      onChange={(options) => change(field.id, { options })}
                    />
                  </div>
                )}
              </li>
            )
          })}
        </ul>
      )}
    </fieldset>
  )
}
