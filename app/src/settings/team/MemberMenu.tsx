import { CalendarX2, Ellipsis, LogOut, UserCog, UserMinus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useUserId } from '~/packages/core/identity/useUserId'
import type { Member } from '~/packages/core/people/membersData'
import { normalizeRole, roleLabels, type WorkspaceRole } from '~/packages/core/rights/roles'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useMemberChanges } from '~/shared/people/useMemberChanges'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { LastDayDialog } from './LastDayDialog'
import { offeredRoles } from './offeredRoles'

/** What an administrator may change about a member. Owners are for owners. */
export function MemberMenu({ member }: { member: Member }) {
  const { t } = useTranslation('ui-settings')
  const userId = useUserId()
  const { isOwner } = useUserRole()
  const { changeRole, remove, update } = useMemberChanges()
  const [asked, setAsked] = useState<'last day' | 'removal'>()
  const name = member.display_name
  const isSelf = member.user_id === userId
  const held = normalizeRole(member.role)
  if (held === 'owner' && !isOwner) return <span className="size-7" />

  const close = () => setAsked(undefined)
  const choice = (role: WorkspaceRole) => ({
    label: t(roleLabels[role].key, roleLabels[role].english),
    checked: role === held,
    onSelect: () => role !== held && changeRole.mutate({ member, newRole: role }),
  })
  return (
    <>
      <DropdownMenu
        align="end"
        trigger={
          <IconButton
            icon={Ellipsis}
            size="sm"
            label={t('common:moreFor', 'More for {{name}}', { name })}
            loading={changeRole.isPending || update.isPending}
          />
        }
        entries={[
          !isSelf && {
            label: t('team.role', 'Role'),
            icon: UserCog,
            entries: [...offeredRoles.map(choice), 'line', isOwner && choice('owner')],
          },
          !isSelf && { label: t('team.lastDay', 'Last day'), icon: CalendarX2, onSelect: () => setAsked('last day') },
          'line',
          {
            label: isSelf ? t('team.leave', 'Leave workspace') : t('team.remove', 'Remove from workspace'),
            icon: isSelf ? LogOut : UserMinus,
            danger: true,
            onSelect: () => setAsked('removal'),
          },
        ]}
      />
      {asked === 'last day' && (
        <LastDayDialog
          member={member}
          isSaving={update.isPending}
          onSave={(access_ends_at) => update.mutate({ member, changes: { access_ends_at } }, { onSuccess: close })}
          onClose={close}
        />
      )}
      {asked === 'removal' && (
        <ConfirmDialog
          title={
            isSelf ? t('team.leaveTitle', 'Leave this workspace?') : t('team.removeTitle', 'Remove {{name}}?', { name })
          }
          text={
            isSelf
              ? t('team.leaveText', 'You lose access immediately. Your work stays with the team.')
              : t('team.removeText', 'They lose access immediately. Their work stays with the team.')
          }
          action={isSelf ? t('team.leaveAction', 'Leave') : t('team.removeAction', 'Remove')}
          loading={remove.isPending}
          onConfirm={() => remove.mutate(member, { onSettled: close })}
          onClose={close}
        />
      )}
    </>
  )
}
