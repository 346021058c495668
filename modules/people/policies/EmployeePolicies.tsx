/*
 * Shows, for one employee, the policies they were given and the certificates they hold, and lets
 * the viewer ask for all acceptances anew. The three queries fetch by workspace and the component
 * picks out this person's rows, so the data can be shared in the cache with other screens that use
 * the same queries. Resetting runs on the server after a confirmation, then the acknowledgments
 * and the log are read again.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { RotateCcw } from 'lucide-react'
import { policyAddress, trainingRecordsQuery } from '~/modules/people/services/policies'
import { ValidityBadge } from '~/modules/people/services/ValidityBadge'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import type { PartProps } from '~/shared/nav/feature'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { CardRow } from '~/shared/ui/CardRow'
import { Day } from '~/shared/ui/Day'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { acknowledgmentsQuery, policiesQuery } from './policiesData'

/** What somebody has accepted, and their certificates. */
export function EmployeePolicies({ recordId }: PartProps) {
  const { t } = useTranslation('policies')
  const workspaceId = useWorkspaceId()
  const refresh = useTableRefresh()
  // Needed for the titles alone. Until the policies are there, or if one is not among them, the
  // row still appears, just without a title.
  const { data: policies = [] } = useQuery(policiesQuery(workspaceId))
  // The default of an empty list looks the same as having nothing. The success flag tells them
  // apart, so "Nothing waits to be accepted" does not appear while loading or after a failed first
  // load.
  const { data: acknowledgments = [], isSuccess: areGivenKnown } = useQuery(acknowledgmentsQuery(workspaceId))
  const { data: records = [], isSuccess: areOwnKnown } = useQuery(trainingRecordsQuery(workspaceId))
  // Everything given to this person, accepted or not, so the count on the card covers both. An
  // accepted row shows its version, another one its due date and status.
  const given = acknowledgments.filter(({ employee }) => employee.id === recordId)
  // The certificates card follows the same pattern, with its own flag for the empty text.
  const own = records.filter(({ employee_id }) => employee_id === recordId)
  const reset = useMutation({
    mutationFn: async () => {
      // One database function does the whole reset for this employee, so the browser does not go
      // through the policies one by one. An error throws and leads to the failure title.
      await backendClient.rpc('reset_policy_acknowledgments', { p_employee_id: recordId }).throwOnError()
    },
    // The refresh is awaited, which keeps the mutation pending and the button loading until it is
    // done. The log is included because the confirmation promises that it keeps the earlier
    // acceptances.
    onSuccess: async () => {
      showToast({ title: t('reset.done', 'All policies wait to be accepted again') })
      await refresh('policy_acknowledgments', 'hr_audit_log')
    },
    meta: { failureTitle: t('reset.failed', 'Nothing was reset') },
  })
  // The mutation starts only on a yes; a declined question leaves everything untouched.
  const ask = async () => {
    const isSure = await askToConfirm({
      title: t('reset.title', 'Ask them to accept everything again?'),
      text: t('reset.text', 'They have 15 days. The log keeps what they had accepted.'),
      action: t('reset.action', 'Reset'),
    })
    if (isSure) reset.mutate()
  }
  return (
    <div className="mx-auto grid max-w-read gap-5 px-4 py-5 md:px-6">
      <Card
        title={t('title', 'Policies')}
        count={given.length || undefined}
        actions={
          <Button size="sm" icon={RotateCcw} loading={reset.isPending} onClick={ask}>
            {t('reset.open', 'Ask again')}
          </Button>
        }
      >
        <ul className="pb-2">
          {given.map(({ id, policy_id, status, version, due_date }) => (
            <CardRow key={id} href={policyAddress(policy_id)}>
              <span className="min-w-0 flex-1 truncate">{policies.find((one) => one.id === policy_id)?.title}</span>
              {status === 'acknowledged' ? (
                <StatusBadge
                  status="accepted"
                  variant="green"
                  label={t('acceptedVersion', 'Accepted v{{version}}', { version })}
                />
              ) : (
                <>
                  <span className="text-xs text-muted-foreground">
                    <Day value={due_date} />
                  </span>
                  <StatusBadge status={status} />
                </>
              )}
            </CardRow>
          ))}
          {areGivenKnown && given.length === 0 && (
            <li className="px-4 pb-2 text-sm text-muted-foreground">
              {t('noneGiven', 'Nothing waits to be accepted')}
            </li>
          )}
        </ul>
      </Card>
      <Card title={t('certificate.title', 'Certificates')} count={own.length || undefined}>
        <ul className="pb-2">
          {own.map((record) => (
            <CardRow key={record.id}>
              <span className="min-w-0 flex-1 truncate">{record.title}</span>
              <span className="text-xs text-muted-foreground">
                <Day value={record.expiry_date} />
              </span>
              <ValidityBadge record={record} />
            </CardRow>
          ))}
          {areOwnKnown && own.length === 0 && (
            <li className="px-4 pb-2 text-sm text-muted-foreground">{t('certificate.none', 'No certificates')}</li>
          )}
        </ul>
      </Card>
    </div>
  )
}
