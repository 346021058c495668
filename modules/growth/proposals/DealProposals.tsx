import { useQuery } from '@tanstack/react-query'
import { FileSignature } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { proposalAddress } from '~/modules/growth/services/proposals'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { ProposalAmount } from './ProposalAmount'
import { ProposalBadge } from './ProposalBadge'
import { dealProposalsQuery } from './proposalsData'

/** The tab of a deal with all that was offered for it. */
export function DealProposals({ recordId = '' }: { recordId?: string }) {
  const { t } = useTranslation('proposals')
  const proposals = useQuery(dealProposalsQuery(useWorkspaceId(), recordId))
  return (
    <div className="px-4 py-2 md:px-6">
      <QueryView
        query={proposals}
        size="panel"
        errorTitle={t('failed', 'Proposals could not be loaded')}
        empty={
          <EmptyState
            icon={FileSignature}
            size="panel"
            title={t('noneOfDeal', 'No proposals for this deal yet')}
            text={t('noneOfDealText', 'Send one from the top of this page')}
          />
        }
      >
        {(rows) => (
          <ul className="divide-y">
            {rows.map((proposal) => (
              <li key={proposal.id} className="flex min-h-13 items-center gap-3 py-2 text-sm">
                <span className="min-w-0 flex-1">
                  <span className="block truncate font-medium">
                    <RecordLink name={proposal.title} href={proposalAddress(proposal.id)} hasMark={false} />
                  </span>
                  <span className="text-xs text-muted-foreground">
                    <Day value={proposal.sent_at ?? proposal.created_at} />
                  </span>
                </span>
                <ProposalBadge proposal={proposal} />
                <ProposalAmount proposal={proposal} />
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </div>
  )
}
