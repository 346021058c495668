import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { CircleCheck, Play } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useParams } from 'react-router'
import { Amount, Count, ShortDay } from '~/modules/finance/services/cells'
import { ErpStatusBadge } from '~/shared/stock/ErpStatusBadge'
import { workStates, type WorkStatus } from '~/shared/stock/erpStates'
import { itemAddress } from '~/modules/stock/services/erp/items'
import { useRefreshStock, useStockRights } from '~/shared/stock/useStockRights'
import { LineTable } from '~/modules/finance/services/lines/LineTable'
import { EmptyLine, PageSection } from '~/modules/finance/services/PageSection'
import { tellRefusal } from '~/modules/finance/services/tellRefusal'
import { useBaseCurrency } from '~/modules/finance/services/useBaseCurrency'
import { useQueuedWrites } from '~/packages/core/offline/useQueuedWrites'
import { withQueuedWrites } from '~/packages/core/offline/withQueuedWrites'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { unitName } from '~/shared/products/unitName'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { RecordTimeline } from '~/shared/records/timeline/RecordTimeline'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { classes } from '~/shared/ui/classes'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { Moment } from '~/shared/ui/Moment'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { showToast } from '~/shared/ui/showToast'
import { needsOf, workList } from './production'
import {
  completeWorkOrder,
  lackingParts,
  setWorkStatus,
  workOrderQuery,
  workPageQuery,
  type WorkOrder,
} from './productionData'
import { WorkOrderCosts } from './WorkOrderCosts'

export function WorkOrderScreen() {
  const { t } = useTranslation('erp')
  const { id = '' } = useParams()
  const waiting = useQueuedWrites('erp_work_orders')
  return (
    <RecordView
      query={useQuery(workOrderQuery(useWorkspaceId(), id))}
      failed={t('orderFailed', 'This order could not be loaded')}
      missing={t('orderMissing', 'This order no longer exists, or you do not have access')}
      list={workList}
    >
      {(stored) => withQueuedWrites([stored], waiting).map((order) => <WorkOrderPage key={order.id} order={order} />)}
    </RecordView>
  )
}

/** The step after each state; the last one takes a count. */
const following: Partial<Record<WorkStatus, WorkStatus>> = { planned: 'released', released: 'in_progress' }

function WorkOrderPage({ order }: { order: WorkOrder }) {
  const { t } = useTranslation('erp')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const refresh = useRefreshStock()
  const { canEdit } = useStockRights()
  const [isCompleting, setCompleting] = useState(false)
  const status = order.status as WorkStatus
  const next = following[status]
  const isOpen = status !== 'completed' && status !== 'cancelled'
  const move = useMutation({
    // Without reception the browser keeps it, and sends it later.
    networkMode: 'always',
    mutationFn: (to: WorkStatus) => setWorkStatus(order, to),
    onSuccess: (sent) => {
      if (sent === 'sent') refresh()
    },
    meta: { failureTitle: t('orderNotMoved', 'The status of the order could not be changed') },
  })
  return (
    <RecordPage
      kind="work_order"
      id={order.id}
      title={order.order_number ?? t('nav:workOrder', 'Work order')}
      list={workList}
      readPage={(state) => queryClient.fetchQuery(workPageQuery(workspaceId, state))}
      actions={
        canEdit &&
        isOpen && (
          <>
            {next && (
              <Button icon={Play} loading={move.isPending} onClick={() => move.mutate(next)}>
                {next === 'released' ? t('workOrders.release', 'Release') : t('workOrders.start', 'Start')}
              </Button>
            )}
            <Button variant="primary" icon={CircleCheck} onClick={() => setCompleting(true)}>
              {t('workOrders.complete', 'Complete')}
            </Button>
          </>
        )
      }
      menu={
        canEdit && isOpen
          ? [
              {
                label: t('moveTo', 'Move to: {{status}}', {
                  status: t(workStates.cancelled.label.key, workStates.cancelled.label.english),
                }),
                icon: workStates.cancelled.icon,
                onSelect: () => move.mutate('cancelled'),
              },
            ]
          : undefined
      }
      details={<WorkOrderDetails order={order} />}
    >
      <div className="grid gap-8">
        <Components order={order} isOpen={isOpen} />
        <Steps order={order} />
        <WorkOrderCosts order={order} canEdit={canEdit && isOpen} />
        <PageSection title={t('history', 'History')}>
          <RecordTimeline kind="work_order" recordId={order.id} states={workStates} />
        </PageSection>
      </div>
      {isCompleting && <CompleteWork order={order} onClose={() => setCompleting(false)} />}
    </RecordPage>
  )
}

function WorkOrderDetails({ order }: { order: WorkOrder }) {
  const { t } = useTranslation('erp')
  const currency = useBaseCurrency()
  const total = order.costs.reduce((sum, { amount }) => sum + amount, 0)
  return (
    <PropertyList>
      <div data-key className="mb-3">
        <dt className="text-xs text-muted-foreground">{t('quantity', 'Quantity')}</dt>
        <dd className="flex flex-wrap items-center gap-x-3 gap-y-1">
          <span className="heading text-2xl">
            <Count value={order.quantity} unit={order.item?.uom} />
          </span>
          <ErpStatusBadge domain="work" status={order.status} />
        </dd>
      </div>
      {order.item && (
        <Property
          label={t('item', 'Item')}
          value={order.item}
          isLink
          isKey
          show={({ id, name }) => <TextLink to={itemAddress(id)}>{name}</TextLink>}
        />
      )}
      <Property isKey label={t('due', 'Due')} value={order.due_date} show={(day) => <ShortDay day={day} />} />
      {order.completed_at && (
        <Property
          label={t('completedOn', 'Completed')}
          value={order.completed_at}
          show={(at) => <Moment value={at} />}
        />
      )}
      <Property label={t('cost', 'Cost')} value={total} show={(sum) => <Amount value={sum} currency={currency} />} />
      <Property
        label={t('costEach', 'Cost of each')}
        value={total / order.quantity}
        show={(each) => <Amount value={each} currency={currency} />}
      />
    </PropertyList>
  )
}

function Components({ order, isOpen }: { order: WorkOrder; isOpen: boolean }) {
  const { t } = useTranslation('erp')
  const { bom } = order
  const needs = needsOf(
    (bom?.components ?? []).toSorted((a, b) => a.line_no - b.line_no),
    order.quantity,
    bom?.quantity ?? 1,
  )
  return (
    <PageSection title={t('components', 'Components')}>
      {needs.length === 0 ? (
        <EmptyLine>{t('noComponents', 'It has no bill of materials')}</EmptyLine>
      ) : (
        <LineTable
          label={t('components', 'Components')}
          heads={[t('item', 'Item'), ...(isOpen ? [t('onHand', 'On hand')] : []), t('planning.demand', 'Needed')]}
          rows={needs.map(({ id, item, needed, isShort }) => ({
            id,
            cells: [
              <Link key="item" to={itemAddress(item.id)} className="touch-target relative hover:underline">
                {item.name}
              </Link>,
              ...(isOpen
                ? [
                    <span key="left" className={classes(isShort && 'font-medium text-red-text')}>
                      <Count value={item.qty_on_hand} />
                    </span>,
                  ]
                : []),
              <Count key="needed" value={needed} unit={item.uom} />,
            ],
          }))}
        />
      )}
    </PageSection>
  )
}

function Steps({ order }: { order: WorkOrder }) {
  const { t } = useTranslation('erp')
  const steps = (order.routing?.operations ?? []).toSorted((a, b) => a.sequence - b.sequence)
  if (steps.length === 0) return null
  return (
    <PageSection title={t('steps', 'Steps')}>
      <LineTable
        label={t('steps', 'Steps')}
        heads={[t('step', 'Step'), t('minutes', 'Minutes'), t('workCenter', 'Place')]}
        rows={steps.map(({ id, name, work_center, setup_minutes, minutes_per_unit }) => ({
          id,
          cells: [name, setup_minutes + minutes_per_unit * order.quantity, work_center],
        }))}
      />
    </PageSection>
  )
}

function CompleteWork({ order, onClose }: { order: WorkOrder; onClose: () => void }) {
  const { t, i18n } = useTranslation('erp')
  const refresh = useRefreshStock()
  const [quantity, setQuantity] = useState<number | null>(order.quantity)
  const complete = useMutation({
    mutationFn: completeWorkOrder,
    onSuccess: () => {
      refresh()
      showToast({ title: t('workOrders.completed', 'Completed — the goods are in stock') })
      onClose()
    },
    onError: (error) => {
      const title = t('workOrders.notCompleted', 'The work order could not be completed')
      const parts = lackingParts(error)
      if (parts.length === 0) return tellRefusal(error, title)
      const write = (count: number) => count.toLocaleString(i18n.language)
      const items = parts.map(({ name, needed, there }) =>
        t('workOrders.lacking', '{{name}} ({{needed}} needed, {{there}} in stock)', {
          name,
          needed: write(needed),
          there: write(there),
        }),
      )
      const text = t('workOrders.short', 'There is too little of {{items}}', { items: items.join(comma()) })
      showToast({ kind: 'error', title, text })
    },
    meta: { tellsFailure: true },
  })
  return (
    <Dialog
      size="sm"
      title={t('workOrders.completeTitle', 'Complete {{number}}', { number: order.order_number })}
      text={t('workOrders.completeText', 'The components leave the stock, and the goods come in at what they cost.')}
      action={{
        label: t('workOrders.complete', 'Complete'),
        loading: complete.isPending,
        disabled: !quantity,
        onClick: () => quantity && complete.mutate({ id: order.id, quantity }),
      }}
      onClose={onClose}
    >
      <NumberField
        required
        label={t('workOrders.made', 'Made')}
        unit={unitName(order.item?.uom)}
        min={0}
        decimals={4}
        value={quantity}
        onChange={setQuantity}
      />
    </Dialog>
  )
}
