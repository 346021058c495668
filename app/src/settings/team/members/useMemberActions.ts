import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { workspaceMembersQuery, type Member } from '~/packages/core/people/membersData'
import { jsonObject } from '~/packages/db/jsonObject'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AccessLevel, ModuleKey } from '~/packages/core/rights/modulePermissions'
import { copyTextToClipboard } from '~/packages/core/clipboard/copyTextToClipboard'
import { showToast } from '~/shared/ui/showToast'
import {
  changeMemberAddress,
  changeMemberProfile,
  confirmAgain,
  newAddressQuery,
  sendPasswordReset,
  sendWelcomeMail,
  setMemberLevel,
  setTemplateManager,
  type ProfileChanges,
} from './memberChanges'

/** What an administrator does for one member, beside the changes that any page may make. */
export function useMemberActions(member: Member) {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const refresh = () =>
    Promise.all(['workspace-members', 'profile'].map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  const { user_id: userId, email } = member
  const newAddress = useQuery(newAddressQuery(userId))
  const mailed = (address: string) => t('team.mailSentTo', 'Sent to {{email}}', { email: address })
  return {
    /** The address that they have yet to confirm. */
    newAddress: newAddress.data ?? undefined,
    changeAddress: async (address: string) => {
      await changeMemberAddress(workspaceId, userId, address)
      showToast({
        title: t('team.addressWaits', 'New address waits to be confirmed'),
        text: mailed(address),
      })
      await newAddress.refetch()
    },
    confirmAgain: useMutation({
      mutationFn: () => confirmAgain(workspaceId, userId, 'resend_email'),
      meta: { failureTitle: t('team.verificationFailed', 'Failed to send verification email') },
      onSuccess: () =>
        showToast({
          title: t('team.verificationSent', 'Verification email sent'),
          text: mailed(newAddress.data ?? ''),
        }),
    }),
    copyLink: useMutation({
      mutationFn: async () => {
        const { link } = await confirmAgain(workspaceId, userId, 'generate_link')
        if (link && !(await copyTextToClipboard(link))) throw new Error('The clipboard refused the link')
        return link !== undefined
      },
      meta: { failureTitle: t('team.linkFailed', 'Failed to generate link') },
      onSuccess: (isCopied) => {
        if (!isCopied) return
        showToast({
          title: t('team.linkCopied', 'Verification link copied'),
          text: t('team.linkCopiedText', 'Share this link with the user to verify their email. Expires in 24 hours.'),
        })
      },
    }),
    welcome: useMutation({
      mutationFn: () => sendWelcomeMail(workspaceId, userId),
      meta: { failureTitle: t('team.welcomeFailed', 'Failed to send email') },
      onSuccess: () => showToast({ title: t('team.welcomeSent', 'Welcome email sent'), text: mailed(email) }),
    }),
    changeProfile: async (changes: ProfileChanges) => {
      await changeMemberProfile(member.user_id, changes)
      await refresh()
    },
    setLevel: useMutation({
      mutationFn: ({ module, level }: { module: ModuleKey; level?: AccessLevel }) =>
        setMemberLevel(member.id, module, level),
      // The table shows the choice at once; what the backend refuses comes back with the refresh.
      onMutate: ({ module, level }) =>
        queryClient.setQueryData(workspaceMembersQuery(workspaceId).queryKey, (members) =>
          members?.map((one) => {
            if (one.id !== member.id) return one
            const { [module]: _former, ...others } = jsonObject(one.module_permissions ?? undefined)
            return { ...one, module_permissions: level ? { ...others, [module]: level } : others }
          }),
        ),
      meta: { failureTitle: t('team.access.notSaved', 'The access could not be changed') },
      onSettled: refresh,
    }),
    manageTemplates: useMutation({
      mutationFn: (isGiven: boolean) => setTemplateManager(member.id, isGiven),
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
