import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { ReceiptText } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { Button } from '~/shared/ui/Button'
import { InvoiceLine } from './InvoiceLine'
import { invoiceLists } from './invoices'
import { invoiceQueries, proposalInvoiceQuery } from './invoicesData'
import { createSourceDraftInvoice } from './sourceInvoices'

/** On the page of a signed proposal: its invoice, or the way to one. */
export function ProposalInvoice({ recordId }: PartProps) {
  const { t } = useTranslation('sales')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const { canAccess } = useModuleAccess()
  const workspaceId = useWorkspaceId()
  const { data } = useQuery(proposalInvoiceQuery(workspaceId, recordId))
  const bill = useMutation({
    mutationFn: () =>
      createSourceDraftInvoice({ workspaceId, sourceId: recordId, trigger: 'envelope_completed', again: true }),
    onSuccess: ({ invoiceId }) => {
      for (const name of invoiceQueries) void queryClient.invalidateQueries({ queryKey: [name] })
      if (invoiceId) void navigate(`${invoiceLists.customers.href}/${invoiceId}`)
    },
    meta: { failureTitle: t('invoices.notMade', 'The invoice could not be made') },
  })
  const canBill = data?.isUnbilled && canAccess('sales', 'contribute')
  if (!data?.invoice && !canBill) return null
  return (
    <SideCard title={t('nav:invoice', 'Invoice')}>
      {data.invoice ? (
        <InvoiceLine invoice={data.invoice} />
      ) : (
        <div className="mt-2">
          <Button icon={ReceiptText} loading={bill.isPending} onClick={() => bill.mutate()}>
            {t('invoices.make', 'Create invoice')}
          </Button>
        </div>
      )}
    </SideCard>
  )
}
