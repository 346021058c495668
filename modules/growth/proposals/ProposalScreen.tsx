import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Navigate, useParams } from 'react-router'
import { offerAddress } from '~/shared/stock/erpStates'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useSavedId } from '~/shared/editor/saving/lastSaves'
import { RecordSkeleton } from '~/shared/records/RecordSkeleton'
import { RecordView } from '~/shared/records/RecordView'
import { ProposalEditor } from './editor/ProposalEditor'
import { proposalList, proposalStatus } from './proposals'
import { proposalQuery } from './proposalsData'
import { SentProposal } from './SentProposal'
import { useProposalRights } from './useProposalRights'

/** A draft opens in its editor; what a customer has before them is shown as they have it. */
export function ProposalScreen() {
  const { t } = useTranslation('proposals')
  const { id = '' } = useParams()
  const { canEdit } = useProposalRights()
  const { isLoading } = useSelectedEntity()
  const proposal = useQuery(proposalQuery(useWorkspaceId(), useSavedId(id)))
  if (isLoading) return <RecordSkeleton />
  return (
    <RecordView
      query={proposal}
      isEdited
      failed={t('oneFailed', 'This proposal could not be loaded')}
      missing={t('missing', 'This proposal no longer exists, or you do not have access')}
      list={proposalList}
    >
      {(found) => {
        const isDraft = proposalStatus(found.status) === 'draft'
        // A quote is written in one place.
        if (isDraft && found.quote) {
          return <Navigate replace to={offerAddress({ offer_id: found.quote.id, offer_kind: 'quote' }) ?? ''} />
        }
        return isDraft && canEdit ? (
          <ProposalEditor key={found.id} proposal={found} />
        ) : (
          <SentProposal key={found.id} proposal={found} />
        )
      }}
    </RecordView>
  )
}
