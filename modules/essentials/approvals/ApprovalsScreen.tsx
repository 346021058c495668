import { Stamp } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { CountBadge } from '~/shared/ui/CountBadge'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { AnsweredApproval } from './AnsweredApproval'
import type { Approval } from '~/modules/essentials/services/approvals'
import { DeclineDialog } from './DeclineDialog'
import { useApprovals } from './useApprovals'
import { WaitingApproval } from './WaitingApproval'

/** What colleagues want to do and may not without a yes. */
export function ApprovalsScreen() {
  const { t } = useTranslation('essentials')
  const { approvals, decide } = useApprovals()
  const [declined, setDeclined] = useState<Approval>()
  const isDeciding = (approval: Approval) => decide.isPending && decide.variables.approvalId === approval.id

  return (
    <Page title={t('approvals.title', 'Approvals')} width="form">
      <QueryView query={approvals} errorTitle={t('approvals.couldNotLoad', 'Approvals could not be loaded')}>
        {({ waiting, others }) => (
          <>
            {waiting.length > 0 ? (
              <ul className="flex flex-col gap-4">
                {waiting.map((approval) => (
                  <WaitingApproval
                    key={approval.id}
                    approval={approval}
                    isDeciding={isDeciding(approval)}
                    onApprove={() => decide.mutate({ approvalId: approval.id, action: 'approve' })}
                    onDecline={() => setDeclined(approval)}
                  />
                ))}
              </ul>
            ) : (
              <EmptyState
                icon={Stamp}
                title={t('approvals.empty', 'Nothing is waiting for your approval')}
                text={t('approvals.use', 'When a colleague needs your approval, the request appears here')}
              />
            )}
            {others.length > 0 && (
              <section className="mt-8">
                <h2 className="flex items-baseline gap-2 border-b pb-2 text-sm font-semibold">
                  {t('approvals.earlier', 'Earlier requests')}
                  <CountBadge count={others.length} />
                </h2>
                <ul>
                  {others.map((approval) => (
                    <AnsweredApproval key={approval.id} approval={approval} />
                  ))}
                </ul>
              </section>
            )}
          </>
        )}
      </QueryView>
      {declined && (
        <DeclineDialog
          approval={declined}
          isDeciding={isDeciding(declined)}
          onClose={() => setDeclined(undefined)}
          onDecline={(reason) =>
            decide.mutate(
              { approvalId: declined.id, action: 'reject', reason },
              { onSuccess: () => setDeclined(undefined) },
            )
          }
        />
      )}
    </Page>
  )
}
