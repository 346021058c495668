import { useQuery } from '@tanstack/react-query'
import { ChartLine, ClipboardList, Download, FolderKanban, Plus, ScanSearch, Settings, Upload } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ticketsAddress } from '~/shared/tickets/ticket'
import { ticketCountsQuery } from '~/modules/support/services/useWorkspaceStats'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import type { Text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { useRecordList } from '~/shared/records/useRecordList'
import { ViewChoice } from '~/shared/records/ViewChoice'
import { Button } from '~/shared/ui/Button'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { ticketAnalyticsQuery } from '~/modules/support/tickets/analytics/ticketAnalytics'
import { GroupsList } from '~/modules/support/tickets/groups/GroupsList'
import { GroupWarning } from '~/modules/support/tickets/groups/GroupWarning'
import { useRunTicketGrouping, useTicketGroups } from '~/modules/support/tickets/groups/useTicketGroups'
import { InboxList } from '~/modules/support/tickets/inbox/InboxList'
import { useSupportInboxUnread } from '~/modules/support/tickets/inbox/useSupportInboxUnread'
import { NewTicketDialog } from './NewTicketDialog'
import { pipelinesQuery } from './pipelines'
import { ticketColumns } from './ticketColumns'
import { otherTabOf, otherTabs, tabOf, tabsFor, ticketList, ticketTabs } from './ticketList'
import { TicketsBoard } from './TicketsBoard'
import { TicketsTable } from './TicketsTable'
import { places, useFilterSummary } from './useFilterSummary'
import { useIsSupportWorkspace } from './useIsSupportWorkspace'
import { useTicketRights } from './useTicketRights'

const ImportTickets = lazyPart(() => import('./transfer/ImportTickets').then((file) => file.ImportTickets))
const ExportTickets = lazyPart(() => import('./transfer/ExportTickets').then((file) => file.ExportTickets))
const FormToTicketConverter = lazyPart(() =>
  import('./FormToTicketConverter').then((file) => file.FormToTicketConverter),
)

const productFilters = ['feature', 'workspace']
const allStatuses = 'statuses'

export function TicketsScreen() {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const control = useRecordList(ticketList)
  const { state, change, setFilter, openNew, closeNew, newWith } = control
  const { canEdit } = useTicketRights()
  const isBoard = state.view === 'board'
  const { data: counts } = useQuery(ticketCountsQuery(workspaceId))
  const { data: pipelines = [] } = useQuery({ ...pipelinesQuery(workspaceId), enabled: isBoard && workspaceId !== '' })
  const pipeline = pipelines.find(({ id }) => id === state.filters.pipeline?.[0])
  const isSupport = useIsSupportWorkspace()
  const tab = tabOf(state.filters.tab?.[0])
  const other = isBoard ? undefined : otherTabOf(state.filters.tab?.[0])
  const { unreadCount } = useSupportInboxUnread()
  const { open: openGroups } = useTicketGroups()
  const [dialog, setDialog] = useState<OtherDialog>()
  const isOfProduct = tab === 'product' && !isBoard
  const { data: reports } = useQuery({ ...ticketAnalyticsQuery(workspaceId, true), enabled: isOfProduct })
  const ofProduct = {
    feature: Object.keys(reports?.features ?? {}).map((value) => ({ value, label: value })),
    workspace: (reports?.workspaces ?? []).map(({ id, name }) => ({ value: id, label: name ?? id })),
  }

  const chosen = Object.entries(state.filters).filter(([id]) => !places.includes(id))
  const wish = { search: state.search, filters: Object.fromEntries(chosen) }
  const summary = useFilterSummary(state)
  const isNarrowed = summary !== undefined
  const clear = () =>
    change({
      search: '',
      filters: Object.fromEntries(Object.entries(state.filters).filter(([id]) => places.includes(id))),
    })

  const newTicket = canEdit && (
    <Button variant="primary" icon={Plus} onClick={() => openNew()}>
      {t('newTicket', 'New Ticket')}
    </Button>
  )
  const tabCounts = counts && {
    mine: counts.mine,
    unassigned: counts.unassigned,
    overdue: counts.overdue,
    open: counts.all_open,
    resolved: counts.resolved + counts.closed,
    product: counts.of_product,
  }
  const Other = other === 'inbox' ? InboxList : GroupsList
  const nameOf = ({ key, english }: Text) => t(key, english)
  const tabs = [
    { value: 'inbox', label: nameOf(otherTabs.inbox), count: unreadCount },
    ...tabsFor(isSupport).map((value) => ({ value, label: nameOf(ticketTabs[value]), count: tabCounts?.[value] })),
    {
      value: 'groups',
      label: nameOf(otherTabs.groups),
      count: openGroups,
    },
  ]
  return (
    <Page
      title={t('title', 'Tickets')}
      ground={isBoard ? 'paper' : 'sheet'}
      scrolls={false}
      actions={
        <>
          {!other && <ViewChoice control={control} />}
          <TicketsMenu onOpen={setDialog} />
          {/* On phones the “+” of the top bar makes it. */}
          <span className="hidden sm:contents">{newTicket}</span>
        </>
      }
    >
      {isBoard ? (
        <div className="flex shrink-0 items-center gap-2 px-4 pb-2 md:px-6">
          <Tabs
            variant="segmented"
            label={t('pipeline', 'Pipeline')}
            value={pipeline?.id ?? allStatuses}
            onChange={(next) => setFilter('pipeline', next === allStatuses ? [] : [next])}
            tabs={[
              { value: allStatuses, label: t('byStatus', 'By status') },
              ...pipelines.filter((one) => !one.is_archived).map(({ id, name }) => ({ value: id, label: name })),
            ]}
          />
        </div>
      ) : (
        <Tabs
          isPageWide
          label={t('title', 'Tickets')}
          value={other ?? tab}
          onChange={(next) => setFilter('tab', next === 'open' ? [] : [next])}
          tabs={tabs}
        />
      )}
      {other ? (
        <Other />
      ) : (
        <>
          <GroupWarning />
          <div className={isBoard ? 'shrink-0 border-b pb-1' : 'shrink-0 max-md:contents'}>
            <ListBar
              control={control}
              searchLabel={t('search', 'Search tickets')}
              columns={isBoard ? undefined : ticketColumns}
              options={ofProduct}
              without={isOfProduct ? places : [...places, ...productFilters]}
            />
            {isNarrowed && <p className="px-4 pb-2 text-xs text-muted-foreground md:px-6">{summary}</p>}
          </div>
          {isBoard ? (
            <TicketsBoard key={pipeline?.id} wish={wish} pipeline={pipeline} />
          ) : (
            <TicketsTable
              control={{ ...control, isNarrowed, clear }}
              total={isNarrowed ? undefined : tabCounts?.[tab]}
              emptyActions={
                <>
                  {/* The number in the navigation counts them, too. */}
                  {tab === 'open' && isSupport && counts && counts.of_product > 0 && (
                    <Button onClick={() => setFilter('tab', ['product'])}>
                      {`${nameOf(ticketTabs.product)} (${counts.of_product})`}
                    </Button>
                  )}
                  {newTicket}
                </>
              }
            />
          )}
        </>
      )}
      <Suspense fallback={null}>
        {dialog === 'forms' && <FormToTicketConverter onClose={() => setDialog(undefined)} />}
        {dialog === 'import' && <ImportTickets onClose={() => setDialog(undefined)} />}
        {dialog === 'export' && (
          <ExportTickets isOfSolved={tab === 'resolved' && !isBoard} onClose={() => setDialog(undefined)} />
        )}
      </Suspense>
      {newWith !== undefined && <NewTicketDialog onClose={closeNew} onCreated={control.showNewest} />}
    </Page>
  )
}

type OtherDialog = 'import' | 'export' | 'forms'

/** What else there is to do with tickets. */
function TicketsMenu({ onOpen }: { onOpen: (dialog: OtherDialog) => void }) {
  const { t } = useTranslation('support')
  const { canEdit, canManage } = useTicketRights()
  const find = useRunTicketGrouping()
  return (
    <MoreMenu
      entries={[
        { label: t('projects', 'Projects'), icon: FolderKanban, href: `${ticketsAddress}/projects` },
        { label: t('analytics', 'Analytics'), icon: ChartLine, href: `${ticketsAddress}/analytics` },
        'line',
        canEdit && {
          label: t('similar.find', 'Find similar'),
          icon: ScanSearch,
          onSelect: () => find.mutate(undefined),
        },
        canEdit && {
          label: t('formToTicketConverter', 'Convert to Support Ticket'),
          icon: ClipboardList,
          onSelect: () => onOpen('forms'),
        },
        canEdit && { label: t('import.menu', 'Import'), icon: Upload, onSelect: () => onOpen('import') },
        { label: t('export.menu', 'Export'), icon: Download, onSelect: () => onOpen('export') },
        'line',
        canManage && {
          label: t('settings', 'Ticket settings'),
          icon: Settings,
          href: `${ticketsAddress}/settings`,
        },
      ]}
    />
  )
}
