import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ColorChoice } from '~/app/src/settings/team/ColorChoice'
import { groupColors } from '~/app/src/settings/team/groupColors'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'
import type { GroupWords } from './groupsData'
import { useGroupChanges } from './useGroupChanges'
import { useTeamGroups } from './useTeamGroups'

/** Names a group, new or known. */
export function GroupDialog({ group, onClose }: { group?: GroupWords; onClose: () => void }) {
  const { t } = useTranslation('ui-settings')
  const others = useTeamGroups().filter(({ id }) => id !== group?.id)
  const { save } = useGroupChanges()
  const [draft, setDraft] = useState<GroupWords>(() => {
    const color = groupColors[others.length % groupColors.length]?.value ?? null
    const { id = crypto.randomUUID(), name = '', description = null } = group ?? {}
    return { id, name, description, color: group ? group.color : color }
  })
  const [isTried, setTried] = useState(false)
  const name = draft.name.trim()
  const isTaken = others.some((other) => other.name.toLowerCase() === name.toLowerCase())
  const problem = !name
    ? t('team.nameMissing', 'Enter a name')
    : isTaken
      ? t('team.groups.nameTaken', 'There is already a group with this name')
      : undefined
  const submit = () => {
    setTried(true)
    if (!problem) save.mutate({ ...draft, name }, { onSuccess: onClose })
  }
  return (
    <Dialog
      size="sm"
      title={group ? t('team.groups.edit', 'Edit group') : t('team.groups.new', 'New Group')}
      onClose={onClose}
      action={{
        label: group ? t('common:saveAlone', 'Save') : t('team.groups.create', 'Create group'),
        loading: save.isPending,
        onClick: submit,
      }}
    >
      <div className="grid gap-4">
        <TextField
          label={t('team.name', 'Name')}
          value={draft.name}
          onChange={(text) => setDraft({ ...draft, name: text })}
          problem={isTried || isTaken ? problem : undefined}
          required
        />
        <TextField
          label={t('team.groups.description', 'What it is for')}
          value={draft.description ?? ''}
          onChange={(text) => setDraft({ ...draft, description: text || null })}
        />
        <ColorChoice
          label={t('roles.color', 'Colour')}
          value={draft.color}
          onChange={(color) => setDraft({ ...draft, color })}
        />
      </div>
    </Dialog>
  )
}
