import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PaperWords } from '~/modules/finance/services/papers/SendPaper'
import { ledgerQueries, postingProblem } from '~/modules/finance/services/postings'
import { useAddRate } from '~/modules/finance/services/useAddRate'
import { recordWorkspaceActivity } from '~/packages/core/activity/recordWorkspaceActivity'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { JsonObject } from '~/packages/db/jsonObject'
import { normalizeBackendError } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import { showFailure } from '~/shared/notices/showFailure'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { showToast } from '~/shared/ui/showToast'
import {
  approveInvoice,
  deleteInvoice,
  invoiceQueries,
  payInvoice,
  postInvoice,
  voidInvoice,
  type InvoicePayment,
  type ListedInvoice,
} from './invoicesData'

import { useInvoiceRights } from './useInvoiceRights'
import { useMailedPaper } from './useMailedPaper'

export type ActedInvoice = Pick<
  ListedInvoice,
  'id' | 'invoice_number' | 'status' | 'total' | 'currency' | 'company' | 'contact' | 'journal_entry_id'
>

/** What one does with an invoice once it is written. */
export function useInvoiceActions() {
  const { t, i18n } = useTranslation('finance')
  const queryClient = useQueryClient()
  const addRate = useAddRate()
  const { keepsBooks } = useInvoiceRights()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const refreshTables = useTableRefresh()
  // Not waited for: an invoice that is gone would take its page along before the way back is taken.
  const refresh = (...more: string[]) => {
    void refreshTables('hub_crm_activities')
    for (const name of [...invoiceQueries, 'credit-notes', ...more]) {
      void queryClient.invalidateQueries({ queryKey: [name] })
    }
  }
  const record = (action: string, invoice: ActedInvoice, details: JsonObject) => {
    const { id: entityId, invoice_number: entityName } = invoice
    const entity = { category: 'finance', entityType: 'invoice', entityId, entityName }
    void recordWorkspaceActivity({ workspaceId, userId, ...entity, action, details })
  }
  const amounts = ({ total, currency }: ActedInvoice) => ({ total, currency })

  const paperOf = useMailedPaper()
  const send = useMutation({
    mutationFn: async ({ invoice, mail }: { invoice: ActedInvoice; mail: PaperWords }) => {
      const paper = await paperOf('invoice', invoice.id, mail.language)
      const sent = await callFunction('send-invoice-email', { ...mail, invoiceId: invoice.id, paper })
      // That a draft is sent, the invoice tells.
      if (invoice.status !== 'draft') record('sent', invoice, { recipient_email: sent.email, ...amounts(invoice) })
      return sent.email
    },
    onSuccess: (email) => {
      refresh()
      showToast({ title: t('sales.invoiceSentTo', 'Invoice sent to {{email}}', { email }) })
    },
    // The mail stays open and says it.
    meta: { tellsFailure: true },
  })
  const approve = useMutation({
    mutationFn: ({ id }: ActedInvoice) => approveInvoice(id),
    onSuccess: () => {
      refresh()
      showToast({
        title: keepsBooks
          ? t('sales.approveSuccess', 'Invoice approved — record payment when it arrives to post to GL')
          : t('sales.approved', 'Invoice approved'),
      })
    },
    meta: { failureTitle: t('sales.approveFailed', 'Failed to approve invoice') },
  })
  const markPaid = useMutation({
    mutationFn: ({ invoice, payment }: { invoice: ActedInvoice; payment: Omit<InvoicePayment, 'invoiceId'> }) =>
      payInvoice({ ...payment, invoiceId: invoice.id }),
    onSuccess: ({ isPaidInFull, posted }) => {
      refresh(...ledgerQueries)
      const paid = posted
        ? t('sales.markPaidPostedToast', 'Invoice marked as paid and posted to the ledger')
        : t('sales.markPaidToast', 'Invoice marked as paid')
      showToast({
        title: isPaidInFull ? paid : t('bills:paymentRecorded', 'Payment recorded'),
        text: posted ? undefined : t('sales.notPosted', 'Not in the ledger yet'),
      })
    },
    onError: (error) => {
      refresh()
      const isLate = ['changed', 'paid', 'voided', 'cancelled'].includes(normalizeBackendError(error).hint ?? '')
      showFailure(isLate ? { code: 'changed' } : error, t('sales.notPaid', 'The payment could not be recorded'))
    },
    meta: { tellsFailure: true },
  })
  const post = useMutation({
    mutationFn: ({ id }: ActedInvoice) => postInvoice(id),
    onSuccess: () => {
      refresh(...ledgerQueries)
      showToast({ title: t('sales.posted', 'Invoice posted to the ledger') })
    },
    onError: (error) => {
      showToast({
        kind: 'error',
        title: t('sales.notPostedNow', 'The invoice could not be posted'),
        text: postingProblem(error, t, i18n.language, t('sales.tryLater', 'Try again later')),
        action: addRate(error),
      })
    },
    meta: { tellsFailure: true },
  })
  const cancel = useMutation({
    mutationFn: (invoice: ActedInvoice) => voidInvoice(invoice.id),
    onSuccess: () => {
      refresh(...ledgerQueries)
      showToast({ title: t('sales.invoiceVoided', 'Invoice voided') })
    },
    meta: { failureTitle: t('sales.notVoided', 'The invoice could not be voided') },
  })
  const remove = useMutation({
    mutationFn: (invoice: ActedInvoice) => deleteInvoice(invoice.id),
    onSuccess: () => {
      refresh(...ledgerQueries)
      showToast({ title: t('sales.invoiceDeleted', 'Invoice deleted') })
    },
    meta: { failureTitle: t('sales.notDeleted', 'The invoice could not be deleted') },
  })
  return { send, approve, markPaid, post, cancel, remove }
}
