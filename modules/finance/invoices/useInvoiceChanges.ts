import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'
import { pickedCompanyId } from '~/modules/growth/services/pickedCompany'
import { recordWorkspaceActivity } from '~/packages/core/activity/recordWorkspaceActivity'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Option } from '~/shared/ui/options'
import { deleteDraft, insertInvoice, invoiceQueries, updateDraft, type InvoiceFields } from './invoicesData'

type Draft = { id: string; isNew: boolean; company: Option | null; fields: InvoiceFields }

/** Writing invoices that nobody has sent yet. A company that is not there yet is made along. */
export function useInvoiceChanges() {
  const { t } = useTranslation('sales')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  // Not waited for: a draft that is gone would take its page along before the way back is taken.
  const refresh = () => {
    for (const name of invoiceQueries) void queryClient.invalidateQueries({ queryKey: [name] })
  }
  const record = (action: string, invoice_id: string) => {
    const activity = { workspaceId, userId, category: 'finance', entityType: 'invoice', entityId: invoice_id }
    void recordWorkspaceActivity({ ...activity, action, details: { invoice_id } })
  }
  const save = useMutation({
    mutationFn: async ({ id, isNew, company, fields }: Draft) => {
      const draft = { ...fields, company_id: await pickedCompanyId(company, { workspaceId, userId }) }
      await (isNew ? insertInvoice(workspaceId, id, draft) : updateDraft(id, draft))
      if (isNew) record('created', id)
    },
    onSuccess: refresh,
    meta: { failureTitle: t('invoices.notSaved', 'The invoice could not be saved') },
  })
  const remove = useMutation({
    mutationFn: async (id: string) => {
      await deleteDraft(id)
      record('deleted', id)
    },
    onSuccess: refresh,
    meta: { failureTitle: t('invoices.notDeleted', 'The invoice could not be deleted') },
  })
  return { save, remove }
}
