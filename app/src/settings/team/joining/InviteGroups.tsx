import type { ComponentProps } from 'react'
import { groupColors } from '~/app/src/settings/team/groupColors'
import { useGroupChanges } from '~/app/src/settings/team/groups/useGroupChanges'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { GroupPicker } from '~/shared/people/GroupPicker'

type Props = Pick<ComponentProps<typeof GroupPicker>, 'value' | 'onChange' | 'problem' | 'required'>

/** The groups into which an invitation leads. A first one can be named right here. */
export function InviteGroups({ value, onChange, ...look }: Props) {
  const { t } = useTranslation('ui-settings')
  const { save } = useGroupChanges()
  const create = (name: string) => {
    const id = crypto.randomUUID()
    const group = { id, name, description: null, color: groupColors[0]?.value ?? null }
    save.mutate(group, { onSuccess: () => onChange([...value, id]) })
  }
  return (
    <GroupPicker
      {...look}
      label={t('team.groupsTitle', 'Groups')}
      placeholder={t('team.invite.noGroups', 'None')}
      value={value}
      onChange={onChange}
      onCreate={create}
      createsWhenChosen
    />
  )
}
