import { useMutation } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { useRefreshStock } from '~/modules/finance/services/erp/useStockRights'
import type { OrderKind } from '~/modules/finance/services/erp/erpStates'
import { tellRefusal } from '~/modules/finance/services/tellRefusal'
import { normalizeBackendError } from '~/packages/db/backendError'
import { showToast } from '~/shared/ui/showToast'
import { orderLists } from './orders'
import { billOrder, deleteOrder, receiveOrder, setPurchaseStatus, setSalesStatus } from './ordersData'

/** The steps that an order takes after it is written. */
export function useOrderSteps(kind: OrderKind) {
  const { t } = useTranslation('erp')
  const navigate = useNavigate()
  const refresh = useRefreshStock()
  const notMoved = t('orderNotMoved', 'The order could not be moved on')
  /** What the database refuses it says in English; the usual cases have their own words. */
  const tell = (error: unknown) => {
    refresh()
    const { hint } = normalizeBackendError(error)
    if (hint === 'no_stock') {
      showToast({ kind: 'error', title: notMoved, text: t('salesOrders.noStock', 'None of these goods is in stock') })
    } else tellRefusal(error, notMoved)
  }
  const move = useMutation({
    mutationFn: ({ id, status }: { id: string; status: string }) =>
      kind === 'sales' ? setSalesStatus(id, status) : setPurchaseStatus(id, status),
    onSuccess: (reached, { status }) => {
      refresh()
      if (status === 'shipped') {
        showToast({
          title:
            reached === 'shipped'
              ? t('salesOrders.shipped', 'Order shipped')
              : t('salesOrders.partlyShipped', 'What was in stock is shipped. The rest follows when it is there'),
        })
      }
    },
    onError: tell,
    meta: { tellsFailure: true },
  })
  const receive = useMutation({
    mutationFn: receiveOrder,
    onSuccess: () => {
      refresh()
      showToast({ title: t('purchaseOrders.received', 'Received — inventory ledger updated') })
    },
    onError: tell,
    meta: { tellsFailure: true },
  })
  const bill = useMutation({
    mutationFn: ({ id, billId }: { id: string; billId: string }) => billOrder(id, billId),
    onSuccess: ({ id }) => {
      refresh()
      showToast({ title: t('purchaseOrders.billCreated', 'Vendor bill created in Finance') })
      void navigate(`/finance/bills/${id}`)
    },
    onError: (error) => {
      refresh()
      tellRefusal(error, t('purchaseOrders.notBilled', 'The bill could not be created'))
    },
    meta: { tellsFailure: true },
  })
  const remove = useMutation({
    mutationFn: (id: string) => deleteOrder(kind, id),
    onSuccess: () => {
      refresh()
      void navigate(orderLists[kind].href)
    },
    meta: { failureTitle: t('orderNotDeleted', 'The order could not be deleted') },
  })
  return { move, receive, bill, remove }
}
