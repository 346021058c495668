import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import type { WorkspaceRole } from '~/packages/core/rights/roles'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showToast } from '~/shared/ui/showToast'
import { invitationsQuery, invitePeople, withdrawInvitation } from './invitationsData'

type Wish = { emails: string[]; role: WorkspaceRole }

export function useInvitations() {
  const { t, i18n } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const query = invitationsQuery(workspaceId)
  const refresh = () => queryClient.invalidateQueries({ queryKey: query.queryKey })
  const list = new Intl.ListFormat(i18n.language)

  const invite = useMutation({
    mutationFn: ({ emails, role }: Wish) => invitePeople(workspaceId, emails, role),
    meta: { failureTitle: t('team.invite.failed', 'The invitations could not be sent') },
    onSuccess: ({ invitations, members }) => {
      if (invitations.length > 0) {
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
  const withdraw = useMutation({
    mutationFn: withdrawInvitation,
    meta: { failureTitle: t('team.invite.notWithdrawn', 'The invitation could not be withdrawn') },
    onSuccess: () => showToast({ title: t('team.invite.withdrawn', 'Invitation withdrawn') }),
    onSettled: refresh,
  })
  return { invitations: useQuery(query), invite, withdraw }
}
