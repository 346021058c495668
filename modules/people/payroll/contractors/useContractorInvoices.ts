/*
 * Reads and writes contractor invoices. The query lists those of a workspace, newest first, and
 * its row type is what the screen works with. One hook stores a new invoice, the other changes the
 * status of an existing one. Both refresh contractor_invoices afterwards, so that open lists catch
 * up.
 */
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { allRowsQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow } from '~/shared/records/changeRow'
import { requireChanged } from '~/shared/records/requireChanged'
import { useCaller } from '~/shared/records/useCaller'
import { showToast } from '~/shared/ui/showToast'

/**
 * The workspace is part of the key, so the cached rows of two workspaces stay apart.
 */
export const contractorInvoicesQuery = (workspaceId: string) =>
  allRowsQuery(['contractor_invoices', workspaceId], () =>
    backendClient
      .from('contractor_invoices')
      .select()
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false })
      .order('id'),
  )
export type ContractorInvoice = AnswerOf<typeof contractorInvoicesQuery>[number]

/**
 * Leaves out what the mutation fills in itself, so a caller cannot pass a workspace or a net
 * amount.
 */
type NewInvoice = Omit<Database['public']['Tables']['contractor_invoices']['Insert'], 'workspace_id' | 'net_amount'>

/** The database works out what is left of the amount. */
export function useRecordContractorInvoice() {
  const { t } = useTranslation('payroll')
  const refresh = useTableRefresh()
  const caller = useCaller()
  return useMutation({
    mutationFn: async (invoice: NewInvoice) => {
      // An amount of 1000 with 150 withheld is sent with a net of 850; a tax that is missing
      // counts as 0.
      const row = {
        ...invoice,
        net_amount: invoice.amount - (invoice.tax_withholding ?? 0),
        workspace_id: caller().workspaceId,
      }
      requireChanged((await backendClient.from('contractor_invoices').upsert(row).select('id').throwOnError()).data)
    },
    onSuccess: async () => {
      showToast({ title: t('contractor.recorded', 'Invoice recorded') })
      await refresh('contractor_invoices')
    },
    meta: { failureTitle: t('contractor.notRecorded', 'The invoice could not be recorded') },
  })
}

export function useMoveContractorInvoice() {
  const { t } = useTranslation('payroll')
  const refresh = useTableRefresh()
  // Builds options and calls no hook itself, so the four useMutation calls below run in a fixed
  // order on every render.
  const move = (status: string, done: string, failureTitle: string) => ({
    // Sends the new status alone. Which move is offered from which status is decided by
    // useNextSteps in ContractorsScreen.
    mutationFn: (id: string) => changeRow('contractor_invoices', id, { status }),
    onSuccess: () => showToast({ title: done }),
    // Runs after failures too, unlike the toast, so the list shows the stored status even when a
    // move did not work.
    onSettled: () => refresh('contractor_invoices'),
    meta: { failureTitle },
  })
  const approve = useMutation(
    move('approved', t('contractor.approved', 'Invoice approved'), t('contractor.notApproved', 'Failed to approve')),
  )
  const pay = useMutation(
    move('paid', t('contractor.paid', 'Payment processed'), t('contractor.notPaid', 'Failed to mark as paid')),
  )
  const reject = useMutation(
    move(
      'rejected',
      t('contractor.rejected', 'Invoice rejected'),
      t('contractor.notRejected', 'The invoice could not be rejected'),
    ),
  )
  // Leads back to 'submitted', not to the status before the rejection, so an invoice approved
  // earlier has to be approved again.
  const reopen = useMutation(
    move(
      'submitted',
      t('log.invoiceReopened', 'Contractor invoice reopened'),
      t('contractor.notReopened', 'It could not be changed'),
    ),
  )
  return { approve, pay, reject, reopen }
}
