import { useState } from 'react'
import { useGroupChanges } from '~/app/src/settings/team/groups/useGroupChanges'
import { useTeamGroups } from '~/app/src/settings/team/groups/useTeamGroups'
import { InviteGroups } from '~/app/src/settings/team/joining/InviteGroups'
import { colon } from '~/packages/core/languages/colon'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Member } from '~/packages/core/people/membersData'
import { needsGroups } from '~/packages/core/rights/roles'
import { useMemberChanges } from '~/shared/people/useMemberChanges'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { groupsOf } from './members'

type Given = { member: Member; newRole: string; label: string }

/** Gives members another role. Where it holds within groups, and somebody is in none, the dialog asks for them first. */
export function useGivenRole() {
  const groups = useTeamGroups()
  const { changeRole } = useMemberChanges()
  const [asked, setAsked] = useState<Given>()
  const giveRole = async (given: Given): Promise<void> => {
    const isInGroups = groupsOf(groups, given.member.user_id).length > 0
    if (needsGroups(given.newRole) && !isInGroups) setAsked(given)
    else await changeRole.mutateAsync(given)
  }
  return { giveRole, dialog: asked && <RoleGroupsDialog {...asked} onClose={() => setAsked(undefined)} /> }
}

function RoleGroupsDialog({ onClose, ...given }: Given & { onClose: () => void }) {
  const { t } = useTranslation('ui-settings')
  const { changePeople } = useGroupChanges()
  const { changeRole } = useMemberChanges()
  const { values, field, check } = useForm({ groupIds: [] as string[] }, ({ groupIds }) => ({
    groupIds:
      groupIds.length === 0 && t('team.invite.needsGroups', 'This role holds within groups. Choose at least one'),
  }))
  const save = async () => {
    if (!check()) return
    await changePeople.mutateAsync({ groupIds: values.groupIds, userIds: [given.member.user_id], adds: true })
    await changeRole.mutateAsync(given)
    onClose()
  }
  return (
    <Dialog
      size="sm"
      title={`${given.member.display_name}${colon()}${given.label}`}
      onClose={onClose}
      action={{
        label: t('common:save', 'Save'),
        loading: changePeople.isPending || changeRole.isPending,
        onClick: () => void save().catch(() => undefined),
      }}
    >
      <InviteGroups {...field('groupIds')} required />
    </Dialog>
  )
}
