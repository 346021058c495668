import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLedGroups } from '~/app/src/settings/team/groups/useLedGroups'
import { useTeamGroups } from '~/app/src/settings/team/groups/useTeamGroups'
import { ColorDot } from '~/shared/people/roles/ColorDot'
import type { Member } from '~/packages/core/people/membersData'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { Tabs } from '~/shared/ui/Tabs'

type Props = {
  members: Member[]
  isSaving: boolean
  onSave: (groupIds: string[], adds: boolean) => void
  onClose: () => void
}

/** Puts the chosen members into groups, or takes them out of those that they are in. */
export function GroupsDialog({ members, isSaving, onSave, onClose }: Props) {
  const { t } = useTranslation('ui-settings')
  const groups = useTeamGroups().filter(useLedGroups().leads)
  const [way, setWay] = useState<'add' | 'remove'>('add')
  const [chosen, setChosen] = useState<string[]>([])
  const ids = new Set(members.map(({ user_id }) => user_id))
  const overlapOf = (people: { user_id: string }[]) => people.filter(({ user_id }) => ids.has(user_id)).length
  const offered = way === 'add' ? groups : groups.filter(({ people }) => overlapOf(people) > 0)
  const choose = (next: 'add' | 'remove') => {
    setWay(next)
    setChosen([])
  }
  return (
    <Dialog
      size="sm"
      title={t('team.bulk.groups', 'Groups')}
      text={t('team.bulk.groupsText', {
        count: members.length,
        defaultValue_one: 'For the one person you have selected',
        defaultValue_other: 'For the {{count}} people you have selected',
      })}
      onClose={onClose}
      action={{
        label: way === 'add' ? t('team.bulk.add', 'Add to groups') : t('team.bulk.takeOut', 'Remove'),
        loading: isSaving,
        disabled: chosen.length === 0,
        onClick: () => onSave(chosen, way === 'add'),
      }}
    >
      <Tabs
        variant="segmented"
        label={t('team.bulk.groups', 'Groups')}
        value={way}
        onChange={choose}
        tabs={[
          { value: 'add', label: t('team.bulk.adding', 'Add') },
          { value: 'remove', label: t('team.bulk.takeOut', 'Remove') },
        ]}
      />
      {offered.length === 0 && (
        <p className="py-6 text-center text-sm text-muted-foreground">
          {way === 'add'
            ? t('team.groups.none', 'No groups yet')
            : t('team.bulk.noOverlapGroups', 'None of them is in a group')}
        </p>
      )}
      <ul className="mt-3 grid">
        {offered.map(({ id, name, color, people }) => (
          <li key={id} className="flex h-9 items-center gap-2.5">
            <Checkbox
              label={name}
              hideLabel
              value={chosen.includes(id)}
              onChange={(isOn) => setChosen(isOn ? [...chosen, id] : chosen.filter((other) => other !== id))}
            />
            <ColorDot color={color} />
            <span className="min-w-0 flex-1 truncate text-sm">{name}</span>
            <span className="tnum text-xs text-subtle-foreground">
              {t('team.bulk.overlapCount', '{{overlap}} of {{total}}', {
                overlap: overlapOf(people),
                total: members.length,
              })}
            </span>
          </li>
        ))}
      </ul>
    </Dialog>
  )
}
