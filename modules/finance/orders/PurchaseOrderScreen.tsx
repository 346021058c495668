import { useQuery, useQueryClient } from '@tanstack/react-query'
import { PackageCheck, Pencil, Printer, Receipt, Send, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link, useNavigate, useParams } from 'react-router'
import { ShortDay } from '~/modules/finance/services/cells'
import { nextPurchase, purchaseStates, type PurchaseStatus } from '~/modules/finance/services/erp/erpStates'
import { useStockRights } from '~/modules/finance/services/erp/useStockRights'
import { PageSection } from '~/modules/finance/services/PageSection'
import { useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { RecordTimeline } from '~/shared/records/timeline/RecordTimeline'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { Property } from '~/shared/ui/Property'
import { OrderFacts } from './OrderFacts'
import { OrderLines } from './OrderLines'
import { purchaseList } from './orders'
import { ordersPageQuery, purchaseOrderQuery, type PurchaseOrder } from './ordersData'
import { ReceiveOrder } from './ReceiveOrder'
import { useOrderSteps } from './useOrderSteps'
import { usePrintOrder } from './usePrintOrder'

export function PurchaseOrderScreen() {
  const { t } = useTranslation('erp')
  const { id = '' } = useParams()
  return (
    <RecordView
      query={useQuery(purchaseOrderQuery(useWorkspaceId(), id))}
      failed={t('orderFailed', 'This order could not be loaded')}
      missing={t('orderMissing', 'This order no longer exists, or you do not have access')}
      list={purchaseList}
    >
      {(order) => <PurchaseOrderPage key={order.id} order={order} />}
    </RecordView>
  )
}

function PurchaseOrderPage({ order }: { order: PurchaseOrder }) {
  const { t } = useTranslation('erp')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const { selectedEntityId } = useSelectedEntity()
  const { canEdit, keepsBooks } = useStockRights()
  const { move, bill, remove } = useOrderSteps('purchase')
  const { printPurchaseOrder } = usePrintOrder()
  const [isReceiving, setReceiving] = useState(false)
  // The same bill, however often it has to be asked for.
  const [billId, setBillId] = useState(() => crypto.randomUUID())
  const status = order.status as PurchaseStatus
  const isComing = status === 'sent' || status === 'partially_received'
  const canBill = keepsBooks && (status === 'partially_received' || status === 'received')
  const others = nextPurchase[status].filter((next) => next !== 'sent')
  const makeBill = () => bill.mutate({ id: order.id, billId }, { onSuccess: () => setBillId(crypto.randomUUID()) })
  return (
    <RecordPage
      kind="purchase_order"
      id={order.id}
      title={order.po_number ?? t('nav:purchaseOrder', 'Purchase order')}
      list={purchaseList}
      readPage={(state) => queryClient.fetchQuery(ordersPageQuery('purchase', workspaceId, state, selectedEntityId))}
      actions={
        <>
          <IconButton icon={Printer} label={t('print', 'Print')} onClick={() => printPurchaseOrder(order)} />
          {canEdit && (status === 'draft' || status === 'sent') && (
            <Button icon={Pencil} onClick={() => void navigate(`${purchaseList.href}/${order.id}/edit`)}>
              {t('edit', 'Edit')}
            </Button>
          )}
          {canEdit && status === 'draft' && (
            <Button
              variant="primary"
              icon={Send}
              loading={move.isPending}
              onClick={() => move.mutate({ id: order.id, status: 'sent' })}
            >
              {t('purchaseOrders.send', 'Mark as sent')}
            </Button>
          )}
          {canBill && (
            <Button
              variant={isComing ? 'secondary' : 'primary'}
              icon={Receipt}
              loading={bill.isPending}
              onClick={makeBill}
            >
              {t('purchaseOrders.bill', 'Create bill')}
            </Button>
          )}
          {canEdit && isComing && (
            <Button variant="primary" icon={PackageCheck} onClick={() => setReceiving(true)}>
              {t('purchaseOrders.receive', 'Receive')}
            </Button>
          )}
        </>
      }
      menu={
        canEdit && (others.length > 0 || status === 'draft')
          ? [
              ...others.map((next) => ({
                label: t('moveTo', 'Move to: {{status}}', {
                  status: t(purchaseStates[next].label.key, purchaseStates[next].label.english),
                }),
                icon: purchaseStates[next].icon,
                onSelect: () => move.mutate({ id: order.id, status: next }),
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
      details={<PurchaseOrderDetails order={order} />}
    >
      <div className="grid gap-8">
        <OrderLines kind="purchase" order={order} />
        {order.notes && <p className="text-sm whitespace-pre-line">{order.notes}</p>}
        <PageSection title={t('history', 'History')}>
          <RecordTimeline kind="purchase_order" recordId={order.id} />
        </PageSection>
      </div>
      {isReceiving && <ReceiveOrder order={order} onClose={() => setReceiving(false)} />}
    </RecordPage>
  )
}

function PurchaseOrderDetails({ order }: { order: PurchaseOrder }) {
  const { t } = useTranslation('erp')
  return (
    <OrderFacts kind="purchase" order={order} party={order.supplier_name}>
      <Property label={t('expected', 'Expected')} value={order.expected_date} show={(day) => <ShortDay day={day} />} />
      <Property label={t('receiveAt', 'Receive at')} value={order.location} show={(place) => place?.name} />
      {order.bills.length > 0 && (
        <Property
          label={t('nav:bills', 'Bills')}
          value={order.bills}
          isLink
          show={(bills) => (
            <span className="flex flex-wrap gap-x-2">
              {bills.map(({ id, bill_number }) => (
                <Link key={id} to={`/finance/bills/${id}`} className="text-primary-text hover:underline">
                  {bill_number}
                </Link>
              ))}
            </span>
          )}
        />
      )}
    </OrderFacts>
  )
}
