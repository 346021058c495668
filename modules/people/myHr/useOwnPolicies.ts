/*
 * Joins the active policies with the person's acknowledgments, and offers a mutation that accepts
 * one. The raw queries are returned as well, so that useOwnTasks can count their failures and
 * retry them.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { activePoliciesQuery, ownAcknowledgmentsQuery } from '~/modules/people/services/policies'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { showToast } from '~/shared/ui/showToast'

/** The policies that hold for the person, with what they have accepted, and accepting itself. */
export function useOwnPolicies() {
  const { t } = useTranslation('myHr')
  const workspaceId = useWorkspaceId()
  const refresh = useTableRefresh()
  const policies = useQuery(activePoliciesQuery(workspaceId))
  const own = useQuery(ownAcknowledgmentsQuery(workspaceId, useUserId()))
  const accept = useMutation({
    mutationFn: async (p_policy_id: string) => {
      // throwOnError turns an error in the answer into a rejection; without it the success toast
      // would appear after a failed call.
      await backendClient.rpc('acknowledge_policy', { p_policy_id }).throwOnError()
    },
    onSuccess: async () => {
      showToast({ title: t('policy.accepted', 'Policy accepted') })
      await refresh('policy_acknowledgments')
    },
    meta: { failureTitle: t('policy.notAccepted', 'The policy could not be accepted') },
  })
  // Stays undefined until both answers are there, as a policy can't be judged without its
  // acknowledgment.
  const all =
    policies.data &&
    own.data &&
    policies.data.map((policy) => {
      const given = own.data.find(({ policy_id }) => policy_id === policy.id)
      // A row with status overdue gives isAccepted false and waits true; no row at all gives false
      // for both.
      const isAccepted = given?.status === 'acknowledged'
      // Everybody whom a policy concerns was given it: others hold for another company or department.
      return { ...policy, given, isAccepted, waits: !isAccepted && Boolean(given) }
    })
  return { queries: { policies, own }, policies: all, accept }
}
export type OwnPolicy = NonNullable<ReturnType<typeof useOwnPolicies>['policies']>[number]
