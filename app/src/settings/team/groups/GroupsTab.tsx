import { Plus, UsersRound } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { GroupDialog } from './GroupDialog'
import { GroupSection } from './GroupSection'
import type { TeamGroup } from './groupsData'
import { useGroupChanges } from './useGroupChanges'
import { useTeamGroups } from './useTeamGroups'

/** The groups of the workspace, with their people and who runs them. */
export function GroupsTab() {
  const { t } = useTranslation('ui-settings')
  const groups = useTeamGroups()
  const { members } = useWorkspaceMembers()
  const { remove } = useGroupChanges()
  const [openId, setOpenId] = useState<string>()
  const [edited, setEdited] = useState<TeamGroup | 'new'>()

  const deleteGroup = async ({ id, name }: TeamGroup) => {
    const isSure = await askToConfirm({
      title: t('team.groups.deleteTitle', 'Delete {{name}}?', { name }),
      text: t(
        'team.groups.deleteText',
        'Its people stay on the team. What was shared with the group alone closes to them.',
      ),
      action: t('team.groups.delete', 'Delete group'),
    })
    if (isSure) remove.mutate(id)
  }
  const create = (
    <Button icon={Plus} onClick={() => setEdited('new')}>
      {t('team.groups.new', 'New Group')}
    </Button>
  )
  return (
    <div className="max-w-page">
      {groups.length === 0 ? (
        <EmptyState
          icon={UsersRound}
          title={t('team.groups.none', 'No groups yet')}
          text={t('team.groups.noneText', 'Share things with a whole group at once, whoever joins it later')}
          actions={create}
        />
      ) : (
        <>
          <div className="flex justify-end border-b pb-4">{create}</div>
          {groups.map((group) => (
            <GroupSection
              key={group.id}
              group={group}
              members={members}
              isOpen={group.id === openId}
              onToggle={() => setOpenId(group.id === openId ? undefined : group.id)}
              onEdit={() => setEdited(group)}
              onDelete={() => void deleteGroup(group)}
            />
          ))}
        </>
      )}
      {edited && <GroupDialog group={edited === 'new' ? undefined : edited} onClose={() => setEdited(undefined)} />}
    </div>
  )
}
