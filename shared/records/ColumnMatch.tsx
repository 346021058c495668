import { useTranslation } from 'react-i18next'
import type { Option } from '~/shared/ui/options'
import { Select } from '~/shared/ui/Select'

type Props<Field extends string> = {
  /** Its place in the table, from 0 on. */
  place: number
  name: string
  /** Some of its values. */
  samples: string[]
  fields: Option<Field>[]
  value: Field
  onChange: (field: Field) => void
  /** Another column fills the same field. */
  isTwice: boolean
}

/** A column of a table that comes in, with the field that it fills. */
export function ColumnMatch<Field extends string>({
  place,
  name,
  samples,
  fields,
  value,
  onChange,
  isTwice,
}: Props<Field>) {
  const { t } = useTranslation('common')
  const title = name || t('import.column', 'Column {{number}}', { number: place + 1 })
  return (
    <li className="grid items-start gap-x-4 gap-y-1.5 py-2.5 sm:grid-cols-[1fr_15rem]">
      <span className="min-w-0 text-sm">
        <span className="block truncate font-medium">{title}</span>
        <span dir="auto" className="block truncate text-xs text-muted-foreground">
          {samples.join(' · ') || '—'}
        </span>
      </span>
      <Select
        label={t('import.fills', '{{column}} fills', { column: title })}
        hideLabel
        options={fields}
        value={value}
        onChange={onChange}
        problem={isTwice ? t('import.twice', 'Another column fills this field, too') : undefined}
      />
    </li>
  )
}
