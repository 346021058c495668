import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import type { Member } from '~/packages/core/people/membersData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AccessLevel, ModuleKey } from '~/packages/core/rights/modulePermissions'
import { showToast } from '~/shared/ui/showToast'
import { changeMemberProfile, sendPasswordReset, setMemberLevel, type ProfileChanges } from './memberChanges'

/** What an administrator does for one member, beside the changes that any page may make. */
export function useMemberActions(member: Member) {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const refresh = () =>
    Promise.all(['workspace-members', 'profile'].map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  return {
    changeProfile: async (changes: ProfileChanges) => {
      await changeMemberProfile(member.user_id, changes)
      await refresh()
    },
    setLevel: useMutation({
      mutationFn: ({ module, level }: { module: ModuleKey; level?: AccessLevel }) =>
        setMemberLevel(member.id, module, level),
      meta: { failureTitle: t('team.access.notSaved', 'The access could not be changed') },
      onSettled: refresh,
    }),
    resetPassword: useMutation({
      mutationFn: () => sendPasswordReset(member.email, workspaceId),
      meta: { failureTitle: t('team.resetEmailFailed', 'Failed to send reset email') },
      onSuccess: () =>
        showToast({
          title: t('team.resetEmailSent', 'Password reset email sent to {{email}}', { email: member.email }),
        }),
    }),
  }
}
