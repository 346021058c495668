/*
 * Shows who has asked to join the workspace and lets the viewer approve or deny each request. A
 * decision goes to the server through one shared mutation, after which the requests and the
 * members are both loaded again. The section takes no space while there is nothing to decide.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { normalizeRole, roleLabels } from '~/packages/core/rights/roles'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { decideJoinRequest, joinRequestsQuery, type JoinDecision } from './joinRequests'

/** People who wait to be let in. Without any the page says nothing of them. */
export function JoinRequests() {
  const { t, i18n } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  // Loading and failure also give an empty list, so in those cases too the section stays away.
  const { data: requests = [] } = useQuery(joinRequestsQuery(workspaceId))
  const decide = useMutation({
    mutationFn: ({ id, decision }: { id: string; decision: JoinDecision }) => decideJoinRequest(id, decision),
    meta: { failureTitle: t('team.inviteLinks.decisionFailed', 'Failed') },
    onSuccess: (_answer, { decision }) =>
      showToast({
        title:
          decision === 'approved'
            ? t('team.inviteLinks.reqApproved', 'Request approved — user added.')
            : t('team.inviteLinks.reqRejected', 'Request denied.'),
      }),
    // Returning the promise keeps the mutation pending until both lists are fresh, so an answered
    // row can't be clicked again before it disappears. The members are included because an
    // approval adds one. It also runs after a failure, for instance when somebody else was
    // quicker.
    onSettled: () =>
      Promise.all([
        queryClient.invalidateQueries({ queryKey: ['join-requests', workspaceId] }),
        queryClient.invalidateQueries({ queryKey: ['workspace-members', workspaceId] }),
      ]),
  })
  // Has to stay below the hooks, as React needs the same hooks on every render.
  if (requests.length === 0) return null

  const day = new Intl.DateTimeFormat(i18n.language, { day: 'numeric', month: 'long' })
  // Builds either button of a row. While a decision is under way all of them are disabled, but
  // only the one whose id and decision match the variables shows the spinner.
  const answer = (id: string, decision: JoinDecision, label: string) => (
    <Button
      size="sm"
      variant={decision === 'approved' ? 'primary' : 'secondary'}
      disabled={decide.isPending}
      loading={decide.variables?.id === id && decide.variables.decision === decision && decide.isPending}
      onClick={() => decide.mutate({ id, decision })}
    >
      {label}
    </Button>
  )
  return (
    <section className="mb-8 rounded-lg border bg-card" aria-labelledby="join-requests">
      <h2 id="join-requests" className="border-b px-4 py-3 text-sm font-semibold">
        {t('team.joinRequests', 'Waiting to join')}
      </h2>
      <ul>
        {requests.map(({ id, email, requested_role, created_at, link }) => {
          // A role that normalizeRole gives no result for is shown as viewer. This concerns the
          // label alone: the decision sends just the id and the answer.
          const role = roleLabels[normalizeRole(requested_role) ?? 'viewer']
          return (
            <li key={id} className="flex flex-wrap items-center gap-3 border-b px-4 py-3 last:border-0">
              <Avatar name={email} />
              <div className="min-w-40 flex-1 text-sm">
                <p className="font-medium wrap-anywhere">{email}</p>
                <p className="text-xs text-muted-foreground">
                  {t('team.asksAs', '{{role}}, requested on {{day}}', {
                    role: t(role.key, role.english),
                    day: day.format(new Date(created_at)),
                  })}
                  {link && ` · ${link.name}`}
                </p>
              </div>
              <span className="flex gap-2">
                {answer(id, 'denied', t('team.deny', 'Deny'))}
                {answer(id, 'approved', t('team.approve', 'Approve'))}
              </span>
            </li>
          )
        })}
      </ul>
    </section>
  )
}
