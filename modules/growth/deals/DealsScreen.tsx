import { ArrowLeftRight, Building2, Download, Handshake, SearchX } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { OtherStart } from '~/modules/growth/services/OtherStart'
import { SellHubCreateAction } from '~/shared/customers/SellHubCreateAction'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { nextPart, promptPart } from '~/packages/core/boot/promptPart'
import { dealStageMappings } from '~/shared/customers/useDealStageMappings'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { lastSeenWorkspace } from '~/packages/core/workspace/lastSeenWorkspace'
import { jsonObject } from '~/packages/db/jsonObject'
import type { Screen } from '~/shared/nav/feature'
import { ListBar } from '~/shared/records/ListBar'
import { readListState } from '~/shared/records/recordList'
import { useRecordList } from '~/shared/records/useRecordList'
import { ViewChoice } from '~/shared/records/ViewChoice'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { useTrashEntry } from '~/shared/records/useTrashEntry'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { dealsBoardQuery } from './boardData'
import { dealColumns } from './dealColumns'
import { DealFigures } from './DealFigures'
import { dealList } from '~/modules/growth/services/deals/deals'
import { DealsBoard } from './DealsBoard'
import type { ListedDeal } from '~/modules/growth/services/deals/dealsData'
import { DealsTable } from './DealsTable'
import { useDealsPipeline } from './useDealsPipeline'
import { useStageOptions } from './useDealStages'
import { useExportDeals } from './useExportDeals'

const DeleteDeals = nextPart(() => import('./DeleteDeals').then((file) => file.DeleteDeals))
const MatchStages = promptPart(() => import('./MatchStages').then((file) => file.MatchStages))
const MoveDeals = nextPart(() => import('./MoveDeals').then((file) => file.MoveDeals))
const NewDealDialog = nextPart(() => import('./NewDealDialog').then((file) => file.NewDealDialog))

export function DealsScreen() {
  const { t } = useTranslation('crm')
  const control = useRecordList(dealList)
  const { state, openNew, closeNew, showNewest, newWith, isNarrowed, clear } = control
  const { page, stats } = useDealsPipeline(state)
  const stages = useStageOptions()
  const { canEdit } = useCrmRights()
  const [toDelete, setToDelete] = useState<ListedDeal[]>([])
  const [toMove, setToMove] = useState<ListedDeal[]>([])
  const { isAdmin } = useUserRole()
  const trash = useTrashEntry('deal')
  const [isMatching, setMatching] = useState(false)
  const exported = useExportDeals(state)
  const isBoard = state.view === 'board'
  const newDeal = (
    <span data-tour="new-deal" className="inline-flex">
      <SellHubCreateAction tab="deals" onCreate={openNew} />
    </span>
  )
  const empty = (
    <EmptyState
      icon={Handshake}
      title={t('deals.empty', 'No deals yet')}
      text={t('deals.use', 'See every possible sale, how far it has come and what it is worth')}
      actions={
        canEdit && (
          <>
            <OtherStart label={t('companies.new', 'New Company')} icon={Building2} href="/customers/companies?new" />
            {newDeal}
          </>
        )
      }
    />
  )
  const noMatch = t('deals.noMatch', 'No deals match')

  function view() {
    if (!isBoard)
      return (
        <DealsTable
          control={control}
          query={page}
          empty={empty}
          noMatch={noMatch}
          onDelete={setToDelete}
          onMove={setToMove}
        />
      )
    if (stats.data?.totalDeals !== 0) {
      return <DealsBoard filter={state} stats={stats.data} onAdd={openNew} onDelete={(deal) => setToDelete([deal])} />
    }
    if (!isNarrowed) return empty
    return (
      <EmptyState
        icon={SearchX}
        title={noMatch}
        actions={<Button onClick={clear}>{t('common:clearFilters', 'Clear filters')}</Button>}
      />
    )
  }

  return (
    <Page
      title={t('deals.title', 'Deals')}
      ground={isBoard ? 'paper' : 'sheet'}
      scrolls={false}
      actions={
        <>
          <span data-tour="deal-views" className="inline-flex">
            <ViewChoice control={control} />
          </span>
          <IconButton
            icon={Download}
            label={t('common:exportCsv', 'Export CSV')}
            loading={exported.isPending}
            onClick={() => exported.mutate()}
          />
          <MoreMenu
            entries={[
              isAdmin && {
                label: t('stages.match', 'Match HubSpot stages'),
                icon: ArrowLeftRight,
                onSelect: () => setMatching(true),
              },
              trash,
            ]}
          />
          {newDeal}
        </>
      }
    >
      <DealFigures filter={state} stats={stats.data} />
      <div className={isBoard ? '-mt-2 shrink-0 border-b pb-1' : '-mt-2 shrink-0 max-md:contents'}>
        <ListBar
          control={control}
          searchLabel={t('deals.search', 'Search deals')}
          columns={isBoard ? undefined : dealColumns}
          options={{ stage: stages }}
        />
      </div>
      {view()}
      {toDelete.length > 0 && <DeleteDeals deals={toDelete} onClose={() => setToDelete([])} />}
      {toMove.length > 0 && <MoveDeals deals={toMove} onClose={() => setToMove([])} />}
      {isMatching && <MatchStages onClose={() => setMatching(false)} />}
      {newWith !== undefined && canEdit && <NewDealDialog stage={newWith} onClose={closeNew} onCreated={showNewest} />}
    </Page>
  )
}

DealsScreen.readFirst = ((queryClient, workspaceId, address) => {
  const state = readListState(dealList, address)
  const mappings = dealStageMappings(jsonObject(lastSeenWorkspace()?.settings.deal_stage_mappings))
  const reader = { queryClient, workspaceId, mappings }
  if (state.view === 'board') void queryClient.prefetchQuery(dealsBoardQuery(reader, state))
}) satisfies Screen['readFirst']
