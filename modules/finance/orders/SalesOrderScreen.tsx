import { useQuery, useQueryClient } from '@tanstack/react-query'
import { CircleCheck, Pencil, Printer, Trash2, Truck } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Link, useNavigate, useParams } from 'react-router'
import { ShortDay } from '~/modules/finance/services/cells'
import { nextSales, salesStates, type SalesStatus } from '~/modules/finance/services/erp/erpStates'
import { useStockRights } from '~/modules/finance/services/erp/useStockRights'
import { PageSection } from '~/modules/finance/services/PageSection'
import { useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'
import { ticketAddress } from '~/modules/support/services/ticket'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { SideCard } from '~/shared/records/SideCard'
import { RecordTimeline } from '~/shared/records/timeline/RecordTimeline'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Progress } from '~/shared/ui/Progress'
import { Property } from '~/shared/ui/Property'
import { RecordLink } from '~/shared/ui/RecordLink'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { OrderFacts } from './OrderFacts'
import { OrderLines } from './OrderLines'
import { progressOf, salesList } from './orders'
import { customerCasesQuery, ordersPageQuery, salesOrderQuery, type SalesOrder } from './ordersData'
import { useOrderSteps } from './useOrderSteps'
import { usePrintOrder } from './usePrintOrder'

export function SalesOrderScreen() {
  const { t } = useTranslation('erp')
  const { id = '' } = useParams()
  return (
    <RecordView
      query={useQuery(salesOrderQuery(useWorkspaceId(), id))}
      failed={t('orderFailed', 'This order could not be loaded')}
      missing={t('orderMissing', 'This order no longer exists, or you do not have access')}
      list={salesList}
    >
      {(order) => <SalesOrderPage order={order} />}
    </RecordView>
  )
}

function SalesOrderPage({ order }: { order: SalesOrder }) {
  const { t, i18n } = useTranslation('erp')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const { selectedEntityId } = useSelectedEntity()
  const { canEdit } = useStockRights()
  const { move, remove } = useOrderSteps('sales')
  const { printSalesOrder } = usePrintOrder()
  const status = order.status as SalesStatus
  const canShip = status === 'confirmed' || status === 'in_fulfillment'
  const step = (next: SalesStatus) => move.mutate({ id: order.id, status: next })
  /** What has left the stock doesn't come back by a click, and not all of it may be there. */
  const ship = async () => {
    const { ordered, reserved, shipped } = progressOf(order.lines)
    const left = ordered - shipped
    const numbers = {
      reserved: reserved.toLocaleString(i18n.language),
      ordered: left.toLocaleString(i18n.language),
    }
    const isSure = await askToConfirm({
      title: t('salesOrders.shipTitle', 'Ship {{number}}?', { number: order.order_number }),
      text:
        reserved < left
          ? t(
              'salesOrders.shipPart',
              '{{reserved}} of {{ordered}} are there and leave the stock. The rest waits.',
              numbers,
            )
          : t('salesOrders.shipAll', 'All of it leaves the stock.'),
      action: t('salesOrders.ship', 'Ship'),
      danger: false,
    })
    if (isSure) step('shipped')
  }
  const hasShipped = order.lines.some(({ shipped_qty }) => shipped_qty > 0)
  const others = nextSales[status].filter(
    (next) => next !== 'confirmed' && next !== 'shipped' && !(next === 'cancelled' && hasShipped),
  )
  return (
    <RecordPage
      kind="sales_order"
      id={order.id}
      title={order.order_number ?? t('nav:salesOrder', 'Sales order')}
      list={salesList}
      readPage={(state) => queryClient.fetchQuery(ordersPageQuery('sales', workspaceId, state, selectedEntityId))}
      actions={
        <>
          <IconButton icon={Printer} label={t('print', 'Print')} onClick={() => printSalesOrder(order)} />
          {canEdit && (status === 'draft' || status === 'confirmed') && (
            <Button icon={Pencil} onClick={() => void navigate(`${salesList.href}/${order.id}/edit`)}>
              {t('edit', 'Edit')}
            </Button>
          )}
          {canEdit && status === 'draft' && (
            <Button variant="primary" icon={CircleCheck} loading={move.isPending} onClick={() => step('confirmed')}>
              {t('salesOrders.confirm', 'Confirm')}
            </Button>
          )}
          {canEdit && canShip && (
            <Button variant="primary" icon={Truck} loading={move.isPending} onClick={() => void ship()}>
              {t('salesOrders.ship', 'Ship')}
            </Button>
          )}
        </>
      }
      menu={
        canEdit && (others.length > 0 || status === 'draft')
          ? [
              ...others.map((next) => ({
                label: t('moveTo', 'Move to: {{status}}', {
                  status: t(salesStates[next].label.key, salesStates[next].label.english),
                }),
                icon: salesStates[next].icon,
                onSelect: () => step(next),
              })),
              status === 'draft' && {
                label: t('common:delete', 'Delete'),
                icon: Trash2,
                danger: true,
                onSelect: () => remove.mutate(order.id),
              },
            ]
          : undefined
      }
      details={<SalesOrderDetails order={order} />}
    >
      <div className="grid gap-8">
        <Reserved order={order} />
        <OrderLines kind="sales" order={order} />
        {order.notes && <p className="text-sm whitespace-pre-line">{order.notes}</p>}
        <PageSection title={t('history', 'History')}>
          <RecordTimeline kind="sales_order" recordId={order.id} />
        </PageSection>
      </div>
    </RecordPage>
  )
}

/** "12 of 40 reserved", as long as goods are waited for. */
function Reserved({ order }: { order: SalesOrder }) {
  const { t, i18n } = useTranslation('erp')
  const { ordered, reserved, shipped } = progressOf(order.lines)
  if (ordered === 0 || (order.status !== 'confirmed' && order.status !== 'in_fulfillment')) return null
  const write = (quantity: number) => quantity.toLocaleString(i18n.language)
  const words = t('salesOrders.reservedOf', '{{reserved}} of {{ordered}} reserved', {
    reserved: write(reserved),
    ordered: write(ordered - shipped),
  })
  return (
    <div className="text-sm">
      <p className="mb-2 font-medium">
        {words}
        {shipped > 0 && (
          <span className="text-muted-foreground">
            {' · '}
            {t('salesOrders.shippedOf', '{{shipped}} shipped', { shipped: write(shipped) })}
          </span>
        )}
      </p>
      <Progress label={words} value={reserved / Math.max(ordered - shipped, 1)} />
    </div>
  )
}

function SalesOrderDetails({ order }: { order: SalesOrder }) {
  const { t } = useTranslation('erp')
  const { contact } = order
  return (
    <>
      <OrderFacts
        kind="sales"
        order={order}
        party={
          contact ? (
            <RecordLink name={contact.full_name ?? ''} href={`/customers/contacts/${contact.id}`} />
          ) : (
            order.customer_name
          )
        }
      >
        <Property
          label={t('shipBy', 'Ship by')}
          value={order.expected_ship_date}
          show={(day) => <ShortDay day={day} />}
        />
        {order.price_list && (
          <Property label={t('priceList', 'Price list')} value={order.price_list.name} show={(name) => name} />
        )}
      </OrderFacts>
      <CustomerCases order={order} />
    </>
  )
}

/** The latest tickets of the customer, so that nobody ships into a complaint. */
function CustomerCases({ order }: { order: SalesOrder }) {
  const { t } = useTranslation('erp')
  const { customer_company_id: companyId, customer_contact_id: contactId } = order
  const { data: cases = [] } = useQuery(customerCasesQuery(useWorkspaceId(), companyId, contactId))
  if (cases.length === 0) return null
  return (
    <div className="-mx-5 mt-4 -mb-5">
      <SideCard title={t('cases', 'Latest tickets')} count={cases.length}>
        <ul className="text-sm">
          {cases.map(({ id, subject, status, ticket_number }) => (
            <li key={id}>
              <Link
                to={ticketAddress(id ?? '')}
                className="-mx-2 flex items-center gap-2 rounded-sm px-2 py-1.5 hover:bg-hover"
              >
                <span className="min-w-0 flex-1 truncate">{subject ?? ticket_number}</span>
                <StatusBadge status={status ?? ''} />
              </Link>
            </li>
          ))}
        </ul>
      </SideCard>
    </div>
  )
}
