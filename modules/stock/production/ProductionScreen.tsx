import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Hammer, Plus } from 'lucide-react'
import { useEffect } from 'react'
import { fetchNext } from '~/packages/core/boot/promptPart'
import { useQueuedWrites } from '~/packages/core/offline/useQueuedWrites'
import { withQueuedWrites } from '~/packages/core/offline/withQueuedWrites'
import { languageToBe, textsHere } from '~/packages/core/languages/loadLanguage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Count, ShortDay } from '~/modules/finance/services/cells'
import { allOrders, workStates } from '~/shared/stock/erpStates'
import { ErpStatusBadge } from '~/shared/stock/ErpStatusBadge'
import { StockPage } from '~/modules/stock/services/erp/StockPage'
import { useStockRights } from '~/shared/stock/useStockRights'
import { text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ListState } from '~/shared/records/recordList'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable, type RecordColumn } from '~/shared/records/RecordTable'
import { StatePills, type States } from '~/shared/records/states'
import { useRecordList } from '~/shared/records/useRecordList'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { RecordLink } from '~/shared/ui/RecordLink'
import { NewWorkOrder } from './NewWorkOrder'
import { workList } from './production'
import { keepWorkOrders, workPageQuery, type ListedWork } from './productionData'

const columns: RecordColumn<ListedWork>[] = [
  {
    id: 'number',
    label: text('erp:number', 'Number'),
    sort: 'order_number',
    width: 120,
    grow: 0,
    cell: ({ id, order_number }) => (
      <RecordLink name={order_number ?? '—'} href={`${workList.href}/${id}`} hasMark={false} />
    ),
  },
  {
    id: 'item',
    label: text('erp:item', 'Item'),
    width: 200,
    grow: 2,
    stays: true,
    cell: ({ item }) => <span className="font-medium">{item.name}</span>,
  },
  {
    id: 'status',
    label: text('erp:status', 'Status'),
    sort: 'status',
    width: 132,
    stays: true,
    cell: ({ status }) => <ErpStatusBadge domain="work" status={status} />,
  },
  {
    id: 'quantity',
    label: text('erp:quantity', 'Quantity'),
    sort: 'quantity',
    width: 120,
    isEnd: true,
    cell: ({ quantity, item }) => <Count value={quantity} unit={item.uom} />,
  },
  {
    id: 'due',
    label: text('erp:due', 'Due'),
    sort: 'due_date',
    width: 118,
    cell: ({ due_date }) => <ShortDay day={due_date} />,
  },
]

const mostKept = 20

/** A page of the list, with what the person has begun while there was no connection. What is open can be opened there, too. */
function useWorkPage(state: ListState) {
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const query = useQuery(workPageQuery(workspaceId, state))
  const waiting = useQueuedWrites('erp_work_orders')
  const open = query.data?.data.filter(({ status }) => status !== 'completed' && status !== 'cancelled') ?? []
  const known = open
    .slice(0, mostKept)
    .map(({ id, status }) => `${id} ${status}`)
    .join()
  useEffect(() => {
    if (!known) return
    const ids = known.split(',').map((order) => order.slice(0, order.indexOf(' ')))
    fetchNext(() =>
      Promise.all([
        import('./WorkOrderScreen'),
        // The history of an order speaks with these.
        textsHere(languageToBe(), 'crm'),
        keepWorkOrders(queryClient, workspaceId, ids),
      ]),
    )
  }, [queryClient, workspaceId, known])
  return { ...query, data: query.data && { ...query.data, data: withQueuedWrites(query.data.data, waiting) } }
}

/** What is being made. */
export function ProductionScreen() {
  const { t } = useTranslation('erp')
  const control = useRecordList(workList)
  const { state, setFilter, openNew, closeNew, newWith } = control
  const page = useWorkPage(state)
  const { canEdit } = useStockRights()
  const states: States<string> = workStates
  const add = canEdit && (
    <HeaderButton icon={Plus} label={t('workOrders.newTitle', 'New Work Order')} onClick={() => openNew()} />
  )
  return (
    <StockPage actions={add}>
      <StatePills
        counts={{}}
        states={states}
        all={allOrders}
        value={state.filters.status?.[0] ?? 'all'}
        onChange={(next) => setFilter('status', next === 'all' ? [] : [next])}
      />
      <ListBar
        control={control}
        searchLabel={t('searchOrders', 'Search orders')}
        columns={columns}
        without={['status']}
      />
      <RecordTable
        control={control}
        query={page}
        columns={columns}
        label={t('tabs.workOrders', 'Work orders')}
        nameOf={({ order_number }) => order_number ?? ''}
        listRow={({ id, order_number, item, quantity, status, due_date }) => ({
          href: `${workList.href}/${id}`,
          title: item.name,
          detail: (
            <>
              {order_number}
              {due_date && (
                <>
                  {' · '}
                  {t('due', 'Due')} <ShortDay day={due_date} />
                </>
              )}
            </>
          ),
          end: <Count value={quantity} unit={item.uom} />,
          badge: <ErpStatusBadge domain="work" status={status} />,
        })}
        empty={
          <EmptyState
            icon={Hammer}
            title={t('workOrders.empty', 'No work orders yet')}
            text={t('workOrders.use', 'Make goods from what is in stock, and know what they cost')}
            actions={add}
          />
        }
        noMatch={t('noOrders', 'No orders match')}
        failed={t('ordersFailed', 'Orders could not be loaded')}
      />
      {newWith !== undefined && <NewWorkOrder onClose={closeNew} />}
    </StockPage>
  )
}
