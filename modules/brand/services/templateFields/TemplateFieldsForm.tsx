import { Upload, X } from 'lucide-react'
import { useState } from 'react'
import { shrinkPicture } from '~/packages/core/files/shrinkPicture'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { IconButton } from '~/shared/ui/IconButton'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import type { FieldValues, TemplateField } from './templateField'

type Props = {
  fields: TemplateField[]
  values: FieldValues
  onChange: (key: string, value: string | boolean | undefined) => void
}

/** What a template asks for. Pictures stay in the browser until they are printed. */
export function TemplateFieldsForm({ fields, values, onChange }: Props) {
  const { t } = useTranslation('storefront')
  const names: { [group: string]: string } = {
    body: t('fill.title', 'Texts'),
    meta: t('fill.pages', 'Pages to print'),
    brand: t('fill.colors', 'Colors'),
  }
  const groups = [...new Set(fields.map(({ group }) => group))]
  return (
    <div className="grid gap-8">
      {groups.map((group) => (
        <fieldset key={group} className="grid min-w-0 gap-4">
          <legend className="heading mb-4 text-xl">{names[group] ?? group}</legend>
          {fields
            // No film can be printed.
            .filter((field) => field.group === group && field.type !== 'video')
            .map((field) => (
              <div key={field.key} data-field={field.key} className="min-w-0">
                <FieldInput
                  field={field}
                  value={values[field.key] ?? field.defaultValue}
                  isOwn={values[field.key] !== undefined}
                  onChange={(value) => onChange(field.key, value)}
                />
              </div>
            ))}
        </fieldset>
      ))}
    </div>
  )
}

/** Leads to the field of a form, so that one can go on there. */
export function showField(key: string): void {
  const place = document.querySelector<HTMLElement>(`[data-field="${CSS.escape(key)}"]`)
  place?.scrollIntoView({ block: 'center' })
  place?.querySelector<HTMLElement>('input, textarea, button')?.focus({ preventScroll: true })
}

type InputProps = {
  field: TemplateField
  value: string | boolean | null
  isOwn: boolean
  onChange: (value: string | boolean | undefined) => void
}

function FieldInput({ field, value, isOwn, onChange }: InputProps) {
  const { t } = useTranslation('storefront')
  const { key, type, options, validation } = field
  const ofBrand: { [key: string]: string } = {
    brand_primary_color: t('fill.primary', 'Primary Color'),
    brand_accent_color: t('fill.accent', 'Accent Color'),
  }
  const label = ofBrand[key] ?? field.label
  const text = typeof value === 'string' ? value : ''
  if (type === 'toggle') return <Checkbox label={label} value={value === true} onChange={onChange} />
  if (type === 'image' || type === 'logo') return <PictureInput field={field} isOwn={isOwn} onChange={onChange} />
  if (options) return <Select size="lg" label={label} options={options} value={text} onChange={onChange} />
  if (type === 'color') return <ColorPicker size="lg" label={label} value={text} onChange={onChange} />
  const words = { label, maxLength: validation?.maxLength, value: text, onChange }
  const hasLines = typeof field.defaultValue === 'string' && field.defaultValue.includes('\n')
  return hasLines ? <Textarea size="lg" {...words} /> : <TextField size="lg" {...words} />
}

function PictureInput({ field, isOwn, onChange }: Omit<InputProps, 'value'>) {
  const { t } = useTranslation('storefront')
  const [name, setName] = useState('')
  const { label, validation } = field
  const take = async (file: File | undefined) => {
    if (!file) return
    setName(file.name)
    onChange(URL.createObjectURL((await shrinkPicture(file)) ?? file))
  }
  return (
    <div className="grid gap-1.5">
      <span className="text-sm font-medium">{label}</span>
      <div className="flex items-center gap-2">
        <label className="relative inline-flex h-10 min-w-0 items-center gap-2 rounded-md border border-input/70 bg-card px-4 text-base font-medium shadow-xs hover:bg-muted has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-ring">
          <Upload size={16} aria-hidden className="shrink-0" />
          <span className="truncate">{isOwn && name ? name : t('fill.picture', 'Choose an image')}</span>
          <input
            type="file"
            accept={validation?.accept}
            aria-label={label}
            className="absolute inset-0 opacity-0"
            onChange={({ target }) => {
              void take(target.files?.[0])
              target.value = ''
            }}
          />
        </label>
        {isOwn && (
          <IconButton
            icon={X}
            label={t('fill.takeOut', 'Remove the image {{name}}', { name: label })}
            onClick={() => onChange(undefined)}
          />
        )}
      </div>
    </div>
  )
}
