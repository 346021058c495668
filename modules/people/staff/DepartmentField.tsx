import type { ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { OptionField } from '~/shared/ui/OptionField'

const common = [
  text('staff:dept.management', 'Management'),
  text('staff:dept.finance', 'Finance'),
  text('staff:dept.sales', 'Sales'),
  text('staff:dept.marketing', 'Marketing'),
  text('staff:dept.operations', 'Operations'),
  text('staff:dept.people', 'People'),
  text('staff:dept.support', 'Customer service'),
  text('staff:dept.development', 'Development'),
]

type Props = Omit<ComponentProps<typeof OptionField>, 'chosen' | 'onChoose' | 'options'> & {
  departments: { name: string }[]
  value: string | null
  onChange: (name: string | null) => void
}

/** A department of the workspace, a usual one, or any other name. */
export function DepartmentField({ departments, value, onChange, ...field }: Props) {
  const { t, i18n } = useTranslation('staff')
  const names = new Set([...departments.map(({ name }) => name), ...common.map(({ key, english }) => t(key, english))])
  const options = [...names]
    .toSorted((a, b) => a.localeCompare(b, i18n.language))
    .map((name) => ({ value: name, label: name }))
  return (
    <OptionField
      {...field}
      options={options}
      chosen={value ? { value, label: value } : null}
      onChoose={(option) => onChange(option?.value ?? null)}
      onCreate={onChange}
    />
  )
}
