import type { ComponentProps } from 'react'
import { MultiSelect } from '~/shared/ui/MultiSelect'

type Props = Omit<ComponentProps<typeof MultiSelect>, 'options' | 'onCreate'> & {
  /** Those that there are. A new one is made by its first contact. */
  groups: string[]
}

/** In which groups of the address book somebody stands. */
export function GroupsField({ groups, value, onChange, ...field }: Props) {
  const names = [...new Set([...groups, ...value])]
  return (
    <MultiSelect
      {...field}
      value={value}
      onChange={onChange}
      options={names.map((name) => ({ value: name, label: name }))}
      onCreate={(name) => onChange([...value, name])}
    />
  )
}
