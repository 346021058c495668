import { useQuery } from '@tanstack/react-query'
import { HardHat, Plus } from 'lucide-react'
import { useState } from 'react'
import { PayrollPage } from '~/modules/people/payroll/PayrollPage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { writeDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'
import { BooksStrip } from '~/modules/people/payroll/run/BooksStrip'
import { RecordInvoice } from './RecordInvoice'
import { contractorInvoicesQuery, useMoveContractorInvoice, type ContractorInvoice } from './useContractorInvoices'

/** Invoices of people who work for us and are not employed, with what is withheld. */
export function ContractorsScreen() {
  const { t } = useTranslation('payroll')
  const [isRecording, setRecording] = useState(false)
  const add = (
    <HeaderButton icon={Plus} label={t('contractor.new', 'Record Invoice')} onClick={() => setRecording(true)} />
  )
  return (
    <PayrollPage actions={add}>
      <QueryView
        query={useQuery(contractorInvoicesQuery(useWorkspaceId()))}
        errorTitle={t('contractor.failed', 'The invoices could not be loaded')}
        empty={
          <EmptyState
            icon={HardHat}
            title={t('contractor.empty', 'No invoices of contractors yet')}
            text={t('contractor.use', 'Record what they ask for, approve it, and mark it as paid')}
            actions={add}
          />
        }
      >
        {(invoices) => (
          <ul className="divide-y border-b">
            {invoices.map((invoice) => (
              <InvoiceRow key={invoice.id} invoice={invoice} />
            ))}
          </ul>
        )}
      </QueryView>
      {isRecording && <RecordInvoice onClose={() => setRecording(false)} />}
    </PayrollPage>
  )
}

function InvoiceRow({ invoice }: { invoice: ContractorInvoice }) {
  const { t, i18n } = useTranslation('payroll')
  const { approve, pay, reject } = useMoveContractorInvoice()
  const { id, status, currency } = invoice
  const write = (amount: number) => writeExactly(amount, currency, i18n.language)
  const badges: Record<string, [string, Tone]> = {
    paid: [t('contractor.status.paid', 'Paid'), 'green'],
    approved: [t('contractor.status.approved', 'Approved'), 'blue'],
    submitted: [t('contractor.status.submitted', 'Submit'), 'amber'],
    rejected: [t('contractor.status.rejected', 'Rejected'), 'red'],
  }
  const [label, tone] = badges[status] ?? [t('contractor.status.draft', 'Draft'), 'neutral']
  return (
    <li className="flex min-h-14 flex-wrap items-center gap-x-4 gap-y-2 px-4 py-2.5 text-sm md:px-6">
      <span className="min-w-0 flex-1 basis-52">
        <span className="block truncate font-medium">{invoice.contractor_name}</span>
        <span className="block truncate text-xs text-muted-foreground">
          {[invoice.company, invoice.invoice_number, writeDay(invoice.issue_date, i18n.language)]
            .filter(Boolean)
            .join(' · ')}
        </span>
        <span className="block truncate text-xs text-muted-foreground empty:hidden">
          {[
            invoice.description,
            invoice.contractor_email,
            invoice.due_date &&
              status !== 'paid' &&
              t('contractor.dueOn', 'due on {{day}}', { day: writeDay(invoice.due_date, i18n.language) }),
          ]
            .filter(Boolean)
            .join(' · ')}
        </span>
      </span>
      <StatusBadge status={status} label={label} variant={tone} />
      <span className="min-w-32 text-end max-md:flex-1 max-md:text-start">
        <bdi className="tnum block font-medium">{write(invoice.net_amount)}</bdi>
        {invoice.tax_withholding > 0 && (
          <span className="tnum text-xs text-muted-foreground">
            {t('contractor.withheld', '{{amount}} less {{tax}}', {
              amount: write(invoice.amount),
              tax: write(invoice.tax_withholding),
            })}
          </span>
        )}
      </span>
      {invoice.books_problem && (
        <span className="basis-full md:order-last">
          <BooksStrip problem={invoice.books_problem} />
        </span>
      )}
      <span className="flex gap-2 md:min-w-44 md:justify-end">
        {status === 'submitted' && (
          <>
            <Button size="sm" loading={reject.isPending} onClick={() => reject.mutate(id)}>
              {t('reject', 'Reject')}
            </Button>
            <Button size="sm" loading={approve.isPending} onClick={() => approve.mutate(id)}>
              {t('approve', 'Approve')}
            </Button>
          </>
        )}
        {status === 'approved' && (
          <Button size="sm" loading={pay.isPending} onClick={() => pay.mutate(id)}>
            {t('contractor.markPaid', 'Mark as paid')}
          </Button>
        )}
      </span>
    </li>
  )
}
