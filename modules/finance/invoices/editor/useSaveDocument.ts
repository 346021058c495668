import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { recordWorkspaceActivity } from '~/packages/core/activity/recordWorkspaceActivity'
import type { Rhythm } from '~/modules/finance/invoices/recurring/plans'
import { insertPlan } from '~/modules/finance/invoices/recurring/plansData'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showToast } from '~/shared/ui/showToast'
import { changesOf } from '~/shared/records/changesOf'
import { insertInvoice, invoiceQueries, updateInvoice } from '~/modules/finance/invoices/invoicesData'
import type { SalesKind } from '~/modules/finance/invoices/place'
import { insertQuote, quoteQueries, updateQuote } from '~/modules/finance/invoices/quotes/quotesData'
import { invoiceFields, planFields, quoteFields, totalsOf, type DocumentForm } from './documentForm'

type Wish = {
  id: string
  isNew: boolean
  form: DocumentForm
  /** What it said when the person began. Only what differs is stored, so that changes by others stay. */
  before: DocumentForm
  /** How the invoice comes back by itself. */
  plan?: { id: string; rhythm: Rhythm }
}

/** Stores what somebody has written. */
export function useSaveDocument(kind: SalesKind) {
  const { t } = useTranslation('finance')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  return useMutation({
    mutationFn: async ({ id, isNew, form, before, plan }: Wish) => {
      // Of a first try whose answer was lost the document may be there, without what was typed since.
      if (kind === 'quote') {
        const fields = quoteFields(form)
        const begun = { ...fields, currency: form.currency, issue_date: form.issued }
        if (!isNew) await updateQuote(id, changesOf(fields, quoteFields(before)))
        else if (!(await insertQuote(workspaceId, id, begun))) await updateQuote(id, fields)
        return
      }
      const fields = invoiceFields(form)
      if (!isNew) return updateInvoice(id, changesOf(fields, invoiceFields(before)))
      if (await insertInvoice(workspaceId, id, fields)) {
        const { company_id, contact_id } = fields
        const details = { total: totalsOf(form).total, currency: form.currency, company_id, contact_id }
        const entity = { category: 'finance', entityType: 'invoice', entityId: id }
        void recordWorkspaceActivity({ workspaceId, userId, ...entity, action: 'created', details })
      } else await updateInvoice(id, fields)
      if (plan) await insertPlan(workspaceId, plan.id, planFields(plan.rhythm, form))
    },
    onSuccess: async (_, { isNew }) => {
      const lists = [...(kind === 'quote' ? quoteQueries : invoiceQueries), 'recurring-invoices']
      await Promise.all(lists.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
      if (isNew && kind === 'invoice') showToast({ title: t('sales.invoiceCreated', 'Invoice created') })
    },
    meta: { failureTitle: t('sales.notSaved', 'This could not be saved') },
  })
}
