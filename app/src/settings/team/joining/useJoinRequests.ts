import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { standardRole } from '~/packages/core/rights/heldRole'
import { roleLabels } from '~/packages/core/rights/roles'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showFailure } from '~/shared/notices/showFailure'
import { showToast } from '~/shared/ui/showToast'
import {
  decideJoinRequest,
  dismissJoinRequests,
  joinRequestsQuery,
  type Decision,
  type JoinRequest,
} from './joinRequests'

/** People who wait to be let in. What is decided leaves the list at once, and returns if the backend refuses. */
export function useJoinRequests() {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const query = joinRequestsQuery(workspaceId)
  const { data: requests = [] } = useQuery(query)
  const keepOnly = async (isKept: (request: JoinRequest) => boolean) => {
    await queryClient.cancelQueries({ queryKey: query.queryKey })
    const kept = queryClient.getQueryData(query.queryKey)
    queryClient.setQueryData(query.queryKey, (all) => all?.filter(isKept))
    return kept
  }
  const onSettled = () =>
    Promise.all(
      ['join-requests', 'workspace-members', 'team-groups'].map((name) =>
        queryClient.invalidateQueries({ queryKey: [name] }),
      ),
    )

  const decided = ({ link, email, requested_role }: JoinRequest, isApproved: boolean): string => {
    if (link) {
      return isApproved
        ? t('team.inviteLinks.reqApproved', 'Request approved — user added.')
        : t('team.inviteLinks.reqRejected', 'Request denied.')
    }
    const { key, english } = roleLabels[standardRole(requested_role)]
    return isApproved
      ? t('team.approvedDomains.approvedAddedAs', '{{email}} approved and added as {{role}}', {
          email,
          role: t(key, english),
        })
      : t('team.requestDenied', 'Request denied')
  }
  const decide = useMutation({
    mutationFn: decideJoinRequest,
    onMutate: ({ request }: Decision) => keepOnly(({ id }) => id !== request.id),
    meta: { tellsFailure: true },
    onSuccess: (_, { request, isApproved }) => showToast({ title: decided(request, isApproved) }),
    onError: (error, { request, isApproved }, kept) => {
      queryClient.setQueryData(query.queryKey, kept)
      showFailure(
        error,
        request.link
          ? t('team.inviteLinks.decisionFailed', 'Failed')
          : isApproved
            ? t('team.approvedDomains.failedToApproveRequest', 'Failed to approve request')
            : t('team.approvedDomains.failedToDenyRequest', 'Failed to deny request'),
      )
    },
    onSettled,
  })
  const dismissAll = useMutation({
    mutationFn: () => dismissJoinRequests(workspaceId),
    onMutate: () => keepOnly(() => false),
    meta: { failureTitle: t('team.approvedDomains.failedToDismissRequests', 'Failed to dismiss requests') },
    onSuccess: () => showToast({ title: t('team.allDismissed', 'All pending requests dismissed') }),
    onError: (_error, _wish, kept) => queryClient.setQueryData(query.queryKey, kept),
    onSettled,
  })
  return { requests, decide, dismissAll }
}
