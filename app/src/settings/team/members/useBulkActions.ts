import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useGroupChanges } from '~/app/src/settings/team/groups/useGroupChanges'
import { useTeamGroups } from '~/app/src/settings/team/groups/useTeamGroups'
import { useCustomRoles } from '~/app/src/settings/team/roles/useCustomRoles'
import type { Member } from '~/packages/core/people/membersData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { workspaceApiAction } from '~/packages/core/workspace/workspaceApi'
import { saveCsv } from '~/shared/records/csv'
import { showToast } from '~/shared/ui/showToast'
import { sendPasswordReset } from './memberChanges'
import { exportColumns, exportRow } from './members'

/** What is done with all chosen members at once. */
export function useBulkActions() {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const groups = useTeamGroups()
  const customRoles = useCustomRoles()
  const { changePeople } = useGroupChanges()

  /** Everyone is tried, and the person is told once how it went. */
  async function runBulkAction<Item>(label: string, items: Item[], run: (item: Item) => Promise<unknown>) {
    const outcomes = await Promise.allSettled(items.map(run))
    const ok = outcomes.filter(({ status }) => status === 'fulfilled').length
    const failed = items.length - ok
    if (failed === 0) {
      showToast({
        title: t('team.bulk.toastSuccess', {
          count: ok,
          label,
          defaultValue_one: '{{label}}: {{count}} done',
          defaultValue_other: '{{label}}: {{count}} done',
        }),
      })
    } else if (ok === 0) {
      showToast({
        kind: 'error',
        title: t('team.bulk.toastAllFailed', {
          count: failed,
          label,
          defaultValue_one: '{{label}}: failed for {{count}} person',
          defaultValue_other: '{{label}}: failed for all {{count}}',
        }),
      })
    } else {
      showToast({
        kind: 'info',
        title: t('team.bulk.toastPartial', '{{label}}: {{ok}} done, {{failed}} failed', { label, ok, failed }),
      })
    }
    return { ok, failed }
  }

  const resetPasswords = useMutation({
    mutationFn: async (members: Member[]) => {
      const emails = members.flatMap(({ email }) => email || [])
      if (emails.length === 0) {
        showToast({ kind: 'error', title: t('team.bulk.toastNoEmails', 'None of them has an email address') })
        return
      }
      const label = t('team.bulk.labelPasswordReset', 'Password reset')
      await runBulkAction(label, emails, (email) => sendPasswordReset(email, workspaceId, true))
    },
  })

  const endAccess = useMutation({
    mutationFn: ({ members, endsAt }: { members: Member[]; endsAt: string | null }) =>
      workspaceApiAction<{ updated?: number }>(workspaceId, 'set_member_access_end', {
        user_ids: members.map(({ user_id }) => user_id),
        access_ends_at: endsAt,
      }),
    meta: { failureTitle: t('team.bulk.toastTerminationFailed', 'The last day could not be changed') },
    onSuccess: ({ updated }, { members, endsAt }) => {
      const count = updated ?? members.length
      const spared = members.length - count
      showToast({
        kind: count === 0 ? 'info' : 'done',
        title: endsAt
          ? t('team.bulk.toastTerminationScheduled', {
              count,
              defaultValue_one: 'Last day set for {{count}} person',
              defaultValue_other: 'Last day set for {{count}} people',
            })
          : t('team.bulk.toastTerminationCleared', {
              count,
              defaultValue_one: 'Last day removed for {{count}} person',
              defaultValue_other: 'Last day removed for {{count}} people',
            }),
        text: spared > 0 ? t('team.bulk.spared', 'Owners keep their access, and so do you.') : undefined,
      })
    },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['workspace-members', workspaceId] }),
  })

  const changeGroups = useMutation({
    mutationFn: async (wish: { members: Member[]; groupIds: string[]; adds: boolean }) => {
      const { members, groupIds, adds } = wish
      const userIds = members.map(({ user_id }) => user_id)
      const isEveryoneThere = groups
        .filter(({ id }) => groupIds.includes(id))
        .every(({ people }) => userIds.every((id) => people.some(({ user_id }) => user_id === id)))
      if (adds && isEveryoneThere) {
        showToast({ kind: 'info', title: t('team.bulk.toastAlreadyInGroups', 'They are all in these groups already') })
        return false
      }
      await changePeople.mutateAsync({ groupIds, userIds, adds })
      const count = members.length
      showToast({
        title: adds
          ? t('team.bulk.toastGroupAddOk', {
              count,
              defaultValue_one: '{{count}} person added',
              defaultValue_other: '{{count}} people added',
            })
          : t('team.bulk.toastGroupRemoveOk', {
              count,
              defaultValue_one: '{{count}} person removed',
              defaultValue_other: '{{count}} people removed',
            }),
      })
      return true
    },
    meta: { tellsFailure: true },
  })

  async function exportMembersCsv(members: Member[]) {
    const rows = members.map((member) => exportRow(member, groups, customRoles))
    await saveCsv('team-members', [exportColumns, ...rows])
    showToast({
      title: t('team.bulk.toastExported', {
        count: members.length,
        defaultValue_one: '{{count}} person exported',
        defaultValue_other: '{{count}} people exported',
      }),
    })
  }
  return { resetPasswords, endAccess, changeGroups, exportMembersCsv }
}
