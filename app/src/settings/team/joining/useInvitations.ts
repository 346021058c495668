import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showToast } from '~/shared/ui/showToast'
import { cancelInvitation, invitationsQuery, invitePeople, type InvitationWish } from './invitationsData'

export function useInvitations() {
  const { t, i18n } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const query = invitationsQuery(workspaceId)
  const refresh = () =>
    Promise.all([query.queryKey, ['invite-rate-limits']].map((queryKey) => queryClient.invalidateQueries({ queryKey })))
  const list = new Intl.ListFormat(i18n.language)

  const invite = useMutation({
    mutationFn: (wish: InvitationWish) => invitePeople(workspaceId, wish),
    meta: { failureTitle: t('team.invite.failed', 'The invitations could not be sent') },
    onSuccess: ({ invitations, members, kept }) => {
      if (invitations.length === 0 && kept.length > 0) {
        showToast({ kind: 'error', title: t('team.invite.limit', 'Enough invitations for now. Try again later') })
      }
      if (invitations.length > 3) {
        const count = invitations.length
        showToast({ title: t('team.invite.sentMany', '{{count}} invitations sent', { count }) })
      } else if (invitations.length > 0) {
        const names = list.format(invitations.map(({ email }) => email))
        showToast({ title: t('team.invite.sent', 'Invitation sent to {{names}}', { names }) })
      }
      if (members.length > 0) {
        const names = list.format(members)
        showToast({ kind: 'info', title: t('team.invite.known', 'Already on the team: {{names}}', { names }) })
      }
    },
    onSettled: refresh,
  })
  const cancel = useMutation({
    mutationFn: cancelInvitation,
    meta: { failureTitle: t('team.invite.notCancelled', 'The invitation could not be cancelled') },
    onSuccess: () => showToast({ title: t('team.invite.cancelled', 'Invitation cancelled') }),
    onSettled: refresh,
  })
  const cancelAll = useMutation({
    mutationFn: async (ids: string[]) => {
      const outcomes = await Promise.allSettled(ids.map(cancelInvitation))
      const ok = outcomes.filter(({ status }) => status === 'fulfilled').length
      return { ok, failed: ids.length - ok }
    },
    onMutate: async () => {
      await queryClient.cancelQueries({ queryKey: query.queryKey })
      const kept = queryClient.getQueryData(query.queryKey)
      queryClient.setQueryData(query.queryKey, [])
      return kept
    },
    meta: { failureTitle: t('team.invite.failedCancelInvitations', 'Failed to cancel invitations') },
    onSuccess: ({ ok, failed }) =>
      failed > 0
        ? showToast({
            kind: 'error',
            title: t('i18n.someInvitationsCouldNotBeCancelled', '{{ok}} cancelled, {{failed}} could not be cancelled', {
              ok,
              failed,
            }),
          })
        : showToast({ title: t('i18n.invitationsCancelledCount', '{{ok}} invitation(s) cancelled', { ok }) }),
    onError: (_error, _ids, kept) => queryClient.setQueryData(query.queryKey, kept),
    onSettled: refresh,
  })
  return { invitations: useQuery(query), invite, cancel, cancelAll }
}
