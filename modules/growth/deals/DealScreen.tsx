import { useQuery, useQueryClient } from '@tanstack/react-query'
import { CircleOff, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useParams } from 'react-router'
import { canonicalDealStage } from '~/shared/customers/dealStages'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { dealQuery, type WholeDeal } from '~/shared/customers/useDeal'
import { NewActivity } from '~/modules/growth/services/NewActivity'
import { useStageName } from '~/shared/customers/useStageName'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { RecordTimeline } from '~/shared/records/timeline/RecordTimeline'
import { DealDetails } from './DealDetails'
import { dealList } from '~/modules/growth/services/deals/deals'
import { dealsPageQuery } from '~/modules/growth/services/deals/dealsData'
import { DeleteDeals } from './DeleteDeals'
import { LostReason } from './LostReason'
import { StageBar } from './StageBar'
import { useDealChanges } from '~/modules/growth/services/deals/useDealChanges'
import { useDealReader } from '~/modules/growth/services/deals/useDealReader'

export function DealScreen() {
  const { t } = useTranslation('crm')
  const { id = '' } = useParams()
  return (
    <RecordView
      query={useQuery(dealQuery(useWorkspaceId(), id))}
      failed={t('deals.oneFailed', 'This deal could not be loaded')}
      missing={t('deals.missing', 'This deal no longer exists, or you do not have access')}
      list={dealList}
    >
      {(deal) => <DealPage deal={deal} />}
    </RecordView>
  )
}

function DealPage({ deal }: { deal: WholeDeal }) {
  const { t } = useTranslation('crm')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const reader = useDealReader()
  const stageName = useStageName()
  const { canEdit } = useCrmRights()
  const { update, moveStage } = useDealChanges()
  const [asks, setAsks] = useState<'deletion' | 'lost reason'>()
  const isLost = canonicalDealStage(deal.stage, reader.mappings) === 'lost'
  const move = (stage: string, lost_reason?: string | null) => moveStage({ ids: [deal.id], stage, lost_reason })
  return (
    <RecordPage
      kind="deal"
      id={deal.id}
      title={deal.name}
      list={dealList}
      readPage={(state) => queryClient.fetchQuery(dealsPageQuery(reader, state))}
      menu={
        canEdit
          ? [
              !isLost && {
                label: t('deals.markLost', 'Mark as lost'),
                icon: CircleOff,
                onSelect: () => setAsks('lost reason'),
              },
              'line',
              {
                label: t('common:delete', 'Delete'),
                icon: Trash2,
                danger: true,
                onSelect: () => setAsks('deletion'),
              },
            ]
          : undefined
      }
      actions={
        asks === 'lost reason' && (
          <LostReason
            onClose={() => setAsks(undefined)}
            onLose={(reason) => {
              setAsks(undefined)
              move('lost', reason)
            }}
          />
        )
      }
      progress={<StageBar stage={deal.stage} onChoose={canEdit ? (stage) => move(stage) : undefined} />}
      details={
        <DealDetails
          key={deal.id}
          deal={deal}
          save={canEdit ? (changes) => update.mutateAsync({ id: deal.id, ...changes }) : undefined}
        />
      }
    >
      <NewActivity
        key={deal.id}
        dealId={deal.id}
        contactId={deal.contact_id ?? undefined}
        companyId={deal.company_id}
      />
      <RecordTimeline
        kind="deal"
        recordId={deal.id}
        currency={deal.currency}
        wordOf={(field, value) => (field === 'stage' ? stageName(value) : undefined)}
      />
      {asks === 'deletion' && (
        <DeleteDeals deals={[deal]} onClose={() => setAsks(undefined)} onDeleted={() => void navigate(dealList.href)} />
      )}
    </RecordPage>
  )
}
