import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ColorChoice } from '~/app/src/settings/team/ColorChoice'
import { groupColors } from '~/app/src/settings/team/groupColors'
import { useForm, writtenValues } from '~/shared/records/useForm'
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
  const { values, field, check } = useForm(
    () => ({
      id: group?.id ?? crypto.randomUUID(),
      name: group?.name ?? '',
      description: group?.description ?? '',
      color: group ? group.color : (groupColors[others.length % groupColors.length]?.value ?? null),
    }),
    ({ name }) => ({
      name: !name.trim()
        ? t('team.nameMissing', 'Enter a name')
        : others.some((other) => other.name.toLowerCase() === name.trim().toLowerCase()) &&
          t('team.groups.nameTaken', 'There is already a group with this name'),
    }),
  )
  const submit = () =>
    check() &&
    save.mutate({ ...writtenValues(values), id: values.id, name: values.name.trim() }, { onSuccess: onClose })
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
      <div className="grid grid-cols-1 gap-4">
        <TextField {...field('name', 'at once')} label={t('team.name', 'Name')} required />
        <TextField {...field('description')} label={t('team.groups.description', 'What it is for')} />
        <ColorChoice {...field('color')} label={t('roles.color', 'Color')} />
      </div>
    </Dialog>
  )
}
