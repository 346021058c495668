import { useQueryClient } from '@tanstack/react-query'
import { Pencil, Printer, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { sellerSteps, storedSellerStates, type OrderKind } from '~/shared/stock/erpStates'
import { useStockRights } from '~/shared/stock/useStockRights'
import { PageSection } from '~/modules/finance/services/PageSection'
import { useCompanyOf } from '~/shared/companies/useCompanyOf'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordTimeline } from '~/shared/records/timeline/RecordTimeline'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { OrderLines } from './OrderLines'
import { isOpenOrder } from './orders'
import { ordersPageQuery, type PurchaseOrder, type SalesOrder } from './ordersData'
import { useOrderList } from './useOrderList'
import { useOrderStates } from './useOrderStates'
import type { useOrderSteps } from './useOrderSteps'
import { usePrintOrder } from './usePrintOrder'

type Props = {
  kind: OrderKind
  order: SalesOrder | PurchaseOrder
  steps: Pick<ReturnType<typeof useOrderSteps>, 'move' | 'remove'>
  /** The buttons for what comes next. */
  actions: ReactNode
  /** What else can be done with it. */
  menu?: MenuEntry[]
  /** Where the order can go beside that. */
  others: string[]
  details: ReactNode
  /** Stands above the lines. */
  children?: ReactNode
}

/** The page of an order: its lines and its history, and what can be done with an order of either kind. */
export function OrderRecord({
  kind,
  order,
  steps: { move, remove },
  actions,
  menu = [],
  others,
  details,
  children,
}: Props) {
  const { t } = useTranslation('erp')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const selectedEntityId = useCompanyOf(order)
  const { canEdit } = useStockRights()
  const print = usePrintOrder()
  const { id, status, number, notes } = order
  const isSales = kind === 'sales'
  const isPaidOnline = 'storefront_id' in order && order.storefront_id !== null
  const isAllShipped = 'storefront_id' in order && order.lines.every((line) => line.shipped_qty >= line.quantity)
  const record = `${kind}_order`
  const list = useOrderList(kind)
  const states = useOrderStates(kind)
  const closed = states.closed?.label
  const closeLabel = t('moveTo', 'Move to: {{status}}', { status: closed ? t(closed.key, closed.english) : '' })
  const step = async (next: string) => {
    const isSure =
      !(isPaidOnline && (next === 'cancelled' || next === 'closed')) ||
      (next === 'closed' && isAllShipped) ||
      (await askToConfirm(
        next === 'cancelled'
          ? {
              title: t('salesOrders.cancelTitle', 'Cancel {{number}}?', { number }),
              text: t('salesOrders.cancelRefunds', 'The customer gets their money back, and an email that says so.'),
              action: t('salesOrders.cancel', 'Cancel order'),
            }
          : {
              title: number ?? closeLabel,
              text: t(
                'salesOrders.closeRefunds',
                'The customer gets the money back for what was not shipped, and an email that says so.',
              ),
              action: closeLabel,
            },
      ))
    if (isSure) move.mutate({ id, status: next })
  }
  return (
    <RecordPage
      kind={record}
      id={id}
      title={number ?? (isSales ? t('nav:salesOrder', 'Sales order') : t('nav:purchaseOrder', 'Purchase order'))}
      list={list}
      readPage={(state) => queryClient.fetchQuery(ordersPageQuery(kind, workspaceId, state, selectedEntityId))}
      actions={
        <>
          <IconButton
            icon={Printer}
            label={t('print', 'Print')}
            onClick={() => print(order, isSales ? 'order_form' : 'purchase_order')}
          />
          {canEdit && isOpenOrder(kind, status) && !isPaidOnline && (
            <Button icon={Pencil} onClick={() => void navigate(`${list.href}/${id}/edit`)}>
              {t('edit', 'Edit')}
            </Button>
          )}
          {actions}
        </>
      }
      menu={
        canEdit && others.length + menu.filter(Boolean).length > 0
          ? [
              ...menu,
              ...others.map((next) => {
                const state = states[next]
                return (
                  // Those who sell don't tell some of them apart.
                  state &&
                  state !== states[status] && {
                    label: t('moveTo', 'Move to: {{status}}', { status: t(state.label.key, state.label.english) }),
                    icon: state.icon,
                    onSelect: () => void step(next),
                  }
                )
              }),
              status === 'draft' && {
                label: t('common:delete', 'Delete'),
                icon: Trash2,
                danger: true,
                onSelect: () => remove.mutate(id),
              },
            ]
          : undefined
      }
      details={details}
    >
      <div className="grid gap-8">
        {children}
        <OrderLines kind={kind} order={order} />
        {notes && <p className="text-sm whitespace-pre-line">{notes}</p>}
        <PageSection title={t('history', 'History')}>
          <RecordTimeline
            kind={record}
            recordId={id}
            states={states === storedSellerStates ? sellerSteps : states}
            currency={order.currency}
          />
        </PageSection>
      </div>
    </RecordPage>
  )
}
