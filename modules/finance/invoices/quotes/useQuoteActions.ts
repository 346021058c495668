import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import { tellRefusal } from '~/modules/finance/services/tellRefusal'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { invoiceQueries } from '~/modules/finance/invoices/invoicesData'
import { acceptQuote, deleteQuote, quoteQueries, readDraftOfQuote, updateQuote, type WholeQuote } from './quotesData'

/** What one does with a quote once it is written. */
export function useQuoteActions() {
  const { t } = useTranslation('sales')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const refresh = (...more: string[]) => {
    for (const name of [...quoteQueries, ...more]) void queryClient.invalidateQueries({ queryKey: [name] })
  }
  const send = useMutation({
    mutationFn: async ({ id, total, expiry_date }: WholeQuote) => {
      if (!total || total <= 0) {
        throw new Error(
          t(
            'quotes.zero',
            'Cannot send a $0 document — add line items with a non-zero total, or mark it as a non-revenue draft.',
          ),
        )
      }
      if (!expiry_date) throw new Error(t('quotes.noExpiry', 'Set a due/expiry date before sending.'))
      await updateQuote(id, { status: 'sent', sent_at: new Date().toISOString() })
    },
    onSuccess: () => refresh(),
    onError: (error) => tellRefusal(error, t('quotes.notSent', 'The quote was not marked as sent')),
    meta: { tellsFailure: true },
  })
  const accept = useMutation({
    mutationFn: async ({ id }: WholeQuote) => {
      await acceptQuote(id)
      return readDraftOfQuote(workspaceId, id)
    },
    onSuccess: (invoice) => {
      refresh(...(invoice ? invoiceQueries : []))
      showToast({ title: t('quotes.wasAccepted', 'Quote accepted'), text: textOf(invoice) })
    },
    meta: { failureTitle: t('quotes.notAccepted', 'The quote could not be accepted') },
  })
  const textOf = (invoice: Awaited<ReturnType<typeof readDraftOfQuote>>) =>
    invoice
      ? t('quotes.drafted', 'Draft invoice {{number}} created automatically.', { number: invoice.invoice_number ?? '' })
      : undefined
  const remove = useMutation({
    mutationFn: ({ id }: WholeQuote) => deleteQuote(id),
    onSuccess: () => refresh(),
    meta: { failureTitle: t('quotes.notDeleted', 'The quote could not be deleted') },
  })
  return { send, accept, remove }
}
