import type { ComponentProps } from 'react'
import { useInviteGroups } from '~/packages/core/people/useInviteGroups'
import { ColorDot } from '~/shared/people/roles/ColorDot'
import { MultiSelect } from '~/shared/ui/MultiSelect'

/** Groups of the workspace, which are read when the field is shown. */
export function GroupPicker(field: Omit<ComponentProps<typeof MultiSelect>, 'options'>) {
  const { groups } = useInviteGroups()
  return (
    <MultiSelect
      {...field}
      options={groups.map(({ id, name, color }) => ({ value: id, label: name, mark: <ColorDot color={color} /> }))}
    />
  )
}
