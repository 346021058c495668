import { Handshake, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { dealAddress } from '~/modules/growth/services/deal'
import { StageName } from '~/modules/growth/services/StageName'
import { useCrmRights } from '~/modules/growth/services/useCrmRights'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { dealColumns } from './dealColumns'
import { dealList } from './deals'
import { pageSize, type ListedDeal } from './dealsData'
import { DealValueCell } from './DealValueCell'
import { DeleteDeals } from './DeleteDeals'
import { NewDealDialog } from './NewDealDialog'
import { useDealsPipeline } from './useDealsPipeline'
import { useStageOptions } from './useDealStages'

export function DealsScreen() {
  const { t } = useTranslation('crm')
  const control = useRecordList(dealList)
  const { state, openNew, closeNew, showNewest, newWith } = control
  const deals = useDealsPipeline(state)
  const stages = useStageOptions()
  const { canEdit } = useCrmRights()
  const [toDelete, setToDelete] = useState<ListedDeal[]>([])
  const newDeal = canEdit && (
    <Button variant="primary" icon={Plus} onClick={() => openNew()}>
      {t('deals.new', 'New Deal')}
    </Button>
  )

  return (
    <Page title={t('deals.title', 'Deals')} ground="sheet" scrolls={false} actions={newDeal}>
      <ListBar
        control={control}
        searchLabel={t('deals.search', 'Search deals')}
        columns={dealColumns}
        options={{ stage: stages }}
      />
      <RecordTable
        control={control}
        query={deals.page}
        columns={dealColumns}
        pageSize={pageSize}
        label={t('deals.title', 'Deals')}
        nameOf={(deal) => deal.name}
        listRow={(deal) => ({
          href: dealAddress(deal.id),
          mark: <Avatar name={deal.company?.name ?? deal.name} url={deal.company?.logo_url} size={36} shape="square" />,
          title: deal.name,
          end: <DealValueCell deal={deal} />,
          detail: deal.company?.name,
          badge: <StageName stage={deal.stage} />,
        })}
        menuOf={
          canEdit
            ? (deal) => [
                {
                  label: t('common:delete', 'Delete'),
                  icon: Trash2,
                  danger: true,
                  onSelect: () => setToDelete([deal]),
                },
              ]
            : undefined
        }
        actionsFor={
          canEdit
            ? (rows) => [{ label: t('common:delete', 'Delete'), icon: Trash2, onSelect: () => setToDelete(rows) }]
            : undefined
        }
        empty={
          <EmptyState
            icon={Handshake}
            title={t('deals.empty', 'No deals yet')}
            text={t('deals.use', 'See what you may sell, how far each sale has come and what it is worth')}
            actions={newDeal}
          />
        }
        noMatch={t('deals.noMatch', 'No deals match')}
        failed={t('deals.failed', 'Deals could not be loaded')}
      />
      {toDelete.length > 0 && <DeleteDeals deals={toDelete} onClose={() => setToDelete([])} />}
      {newWith !== undefined && <NewDealDialog stage={newWith} onClose={closeNew} onCreated={showNewest} />}
    </Page>
  )
}
