import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { PackageOpen, ReceiptText } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { invoiceLists, stands } from '~/modules/finance/invoices/invoices'
import { invoiceQueries } from '~/modules/finance/invoices/invoicesData'
import { createSourceDraftInvoice } from '~/modules/finance/invoices/sourceInvoices'
import { salesOrderAddress } from '~/shared/stock/erpStates'
import { useRefreshStock } from '~/shared/stock/useStockRights'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { offerOutcomeQuery, orderOffer } from './offerData'

/** What comes after an accepted offer: its invoice, as long as there is none, or its order. */
export function OfferActions({ recordId, isQuote = false }: PartProps & { isQuote?: boolean }) {
  const { t } = useTranslation('sales')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const refreshStock = useRefreshStock()
  const { canAccess } = useModuleAccess()
  const workspaceId = useWorkspaceId()
  const [orderId] = useState(() => crypto.randomUUID())
  const { data: outcome } = useQuery(offerOutcomeQuery(workspaceId, recordId))
  const refresh = () => {
    for (const name of invoiceQueries) void queryClient.invalidateQueries({ queryKey: [name] })
  }
  const bill = useMutation({
    mutationFn: () =>
      createSourceDraftInvoice({ workspaceId, sourceId: recordId, trigger: 'envelope_completed', again: true }),
    onSuccess: ({ invoiceId }) => {
      refresh()
      if (invoiceId) void navigate(`${invoiceLists.customers.href}/${invoiceId}`)
    },
    meta: { failureTitle: t('invoices.notMade', 'The invoice could not be created') },
  })
  const order = useMutation({
    mutationFn: () => orderOffer(recordId, orderId),
    onSuccess: (made) => {
      refresh()
      refreshStock()
      if (!made) return
      showToast({
        title: t('offers.ordered', 'Order created'),
        text: made.took_draft
          ? t(
              'offers.tookDraft',
              'It takes the place of the draft invoice {{number}}. Bill what you ship from the order',
              {
                number: made.took_draft,
              },
            )
          : undefined,
      })
      void navigate(salesOrderAddress(made.order_id))
    },
    meta: { failureTitle: t('offers.notOrdered', 'The order could not be created') },
  })
  if (!outcome?.isAccepted || outcome.order || !canAccess('sales', 'contribute')) return null
  return (
    <>
      {/* A quote is converted. */}
      {!outcome.invoices.some(stands) && !isQuote && (
        <Button variant="primary" icon={ReceiptText} loading={bill.isPending} onClick={() => bill.mutate()}>
          {t('invoices.make', 'Create invoice')}
        </Button>
      )}
      <Button icon={PackageOpen} loading={order.isPending} onClick={() => order.mutate()}>
        {t('offers.order', 'Create order')}
      </Button>
    </>
  )
}
