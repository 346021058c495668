/*
 * Lists the contractor invoices of the workspace and moves them through their statuses. The screen
 * loads the rows and hands them to the table, which asks useNextSteps what can be done with an
 * invoice in its present status. Buttons in the wide table and menu entries in the list row start
 * the same mutations, so both forms offer the same steps. Those mutations refresh
 * contractor_invoices when they settle. Recording a new invoice happens in a dialog that is
 * mounted while it is open.
 */
import { useQuery } from '@tanstack/react-query'
import { Check, HardHat, Plus, RotateCcw, X } from 'lucide-react'
import { useState } from 'react'
import { PayrollPage } from '~/modules/people/payroll/PayrollPage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { writeExactly } from '~/shared/ui/money'
import { MoreMenu } from '~/shared/ui/MoreMenu'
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
  // Built once and used twice: in the page header and in the empty state.
  const add = (
    <HeaderButton icon={Plus} label={t('contractor.new', 'Record Invoice')} onClick={() => setRecording(true)} />
  )
  // useQuery and useWorkspaceId are called inside the JSX. This keeps the rules of hooks as the
  // expression runs on every render, so it must not move behind a condition. The Set below shows a
  // problem with the books once, however many invoices share it: ten rows with two different
  // values give two strips.
  return (
    <PayrollPage scrolls={false} actions={add}>
      <QueryView
        query={useQuery(contractorInvoicesQuery(useWorkspaceId()))}
        errorTitle={t('contractor.failed', 'The invoices could not be loaded')}
        empty={
          <EmptyState
            icon={HardHat}
            title={t('contractor.empty', 'No contractor invoices yet')}
            text={t('contractor.use', 'Record their invoices, approve them, and mark them as paid')}
            actions={add}
          />
        }
      >
        {(invoices) => (
          <>
            {[...new Set(invoices.map(({ books_problem }) => books_problem))].map((problem) => (
              <BooksStrip key={problem} problem={problem} />
            ))}
            <InvoiceTable invoices={invoices} />
          </>
        )}
      </QueryView>
      {isRecording && <RecordInvoice onClose={() => setRecording(false)} />}
    </PayrollPage>
  )
}

/** What is asked for and until when, with the next step for each. */
function InvoiceTable({ invoices }: { invoices: ContractorInvoice[] }) {
  const { t, i18n } = useTranslation('payroll')
  // The hook runs once for the table and returns a plain function, which can then be called for
  // each row. Calling the hook itself per row would break the rules of hooks.
  const stepsOf = useNextSteps()
  // Every invoice is written in its own currency, as the rows may differ in it.
  const write = (amount: number, { currency }: ContractorInvoice) => writeExactly(amount, currency, i18n.language)
  // The bdi element keeps an amount in its own reading direction within right-to-left text.
  const net = (invoice: ContractorInvoice) => <bdi>{write(invoice.net_amount, invoice)}</bdi>
  const due = ({ due_date }: ContractorInvoice) => due_date && <Day value={due_date} />
  // The rows share the same mutations, so isPending alone would make the button spin in every row
  // that offers the step. Comparing variables, the id last passed to mutate, limits it to the row
  // that was clicked.
  const buttons = (invoice: ContractorInvoice) => (
    <span className="inline-flex gap-2 align-middle">
      {stepsOf(invoice).map(({ label, step }) => (
        <Button
          key={label}
          size="sm"
          loading={step.isPending && step.variables === invoice.id}
          onClick={() => step.mutate(invoice.id)}
        >
          {label}
        </Button>
      ))}
    </span>
  )
  return (
    <DataTable
      label={t('tabs.contractors', 'Contractors')}
      rows={invoices}
      nameOf={({ contractor_name }) => contractor_name}
      columns={[
        {
          id: 'name',
          label: t('contractor.name', 'Contractor'),
          width: 170,
          sortBy: ({ contractor_name }) => contractor_name,
          cell: ({ contractor_name }) => <span className="font-medium">{contractor_name}</span>,
        },
        {
          id: 'status',
          label: t('common:column.status', 'Status'),
          width: 110,
          stays: true,
          // Sorts by the stored status, not by the translated label, so the order is the same in
          // every language.
          sortBy: ({ status }) => status,
          cell: ({ status }) => <InvoiceBadge status={status} />,
        },
        { id: 'due', label: t('contractor.due', 'Due'), width: 80, sortBy: ({ due_date }) => due_date, cell: due },
        {
          id: 'net',
          label: t('contractor.toPay', 'To pay'),
          width: 110,
          isEnd: true,
          stays: true,
          // Compares the bare numbers; the currency plays no part in the order.
          sortBy: ({ net_amount }) => net_amount,
          cell: net,
        },
        {
          id: 'tax',
          label: t('contractor.tax', 'Tax withheld'),
          width: 110,
          isEnd: true,
          sortBy: ({ tax_withholding }) => tax_withholding,
          // Zero gives false, which React draws as an empty cell, so a withheld amount appears
          // only where there is one.
          cell: (invoice) => invoice.tax_withholding > 0 && <bdi>{write(invoice.tax_withholding, invoice)}</bdi>,
        },
        {
          id: 'number',
          label: t('contractor.number', 'Invoice number'),
          width: 135,
          sortBy: ({ invoice_number }) => invoice_number,
          cell: ({ invoice_number }) => invoice_number,
        },
        {
          id: 'description',
          label: t('contractor.description', 'Description'),
          width: 150,
          cell: ({ description }) => description,
        },
        {
          id: 'company',
          label: t('contractor.company', 'Their company'),
          width: 140,
          sortBy: ({ company }) => company,
          cell: ({ company }) => company,
        },
        {
          id: 'email',
          label: t('register.email', 'Email'),
          width: 170,
          sortBy: ({ contractor_email }) => contractor_email,
          cell: ({ contractor_email }) => contractor_email,
        },
        {
          id: 'issued',
          label: t('contractor.issued', 'Issued'),
          width: 118,
          sortBy: ({ issue_date }) => issue_date,
          cell: ({ issue_date }) => <Day value={issue_date} />,
        },
        { id: 'steps', label: '', width: 240, grow: 0, stays: true, isEnd: true, cell: buttons },
      ]}
      listRow={(invoice) => ({
        title: invoice.contractor_name,
        detail: (
          <>
            <bdi className="tnum font-medium text-foreground">{write(invoice.net_amount, invoice)}</bdi>
            {invoice.due_date && <> · {due(invoice)}</>}
          </>
        ),
        badge: <InvoiceBadge status={invoice.status} />,
        menu: stepsOf(invoice).length > 0 && (
          <MoreMenu
            name={invoice.contractor_name}
            entries={stepsOf(invoice).map(({ label, icon, step }) => ({
              label,
              icon,
              // Runs the very mutation behind the wide table's button. The menu is left out when
              // an invoice has no next step, for example once it is paid.
              onSelect: () => step.mutate(invoice.id),
            }))}
          />
        ),
      })}
    />
  )
}

/** An invoice is approved or rejected, then paid. Until then either can be taken back. */
function useNextSteps() {
  const { t } = useTranslation('payroll')
  const { approve, pay, reject, reopen } = useMoveContractorInvoice()
  // Shared by the two statuses that can be rejected, submitted and approved.
  const no = { label: t('reject', 'Reject'), icon: X, step: reject }
  // Status alone decides. An approved invoice that is rejected becomes 'rejected', then offers
  // only to be opened again, which brings it back to 'submitted' and so to approval.
  return ({ status }: ContractorInvoice) => {
    if (status === 'submitted') return [no, { label: t('approve', 'Approve'), icon: Check, step: approve }]
    if (status === 'approved') return [no, { label: t('contractor.markPaid', 'Mark as paid'), icon: Check, step: pay }]
    // Paid, draft and any status not named here end in an empty list, which means no buttons and
    // no menu.
    return status === 'rejected' ? [{ label: t('contractor.reopen', 'Open again'), icon: RotateCcw, step: reopen }] : []
  }
}

function InvoiceBadge({ status }: { status: string }) {
  const { t } = useTranslation('payroll')
  // Label and color for each known status. It is built inside the component because the labels
  // depend on the language.
  const badges: Record<string, [string, Tone]> = {
    paid: [t('contractor.status.paid', 'Paid'), 'green'],
    approved: [t('contractor.status.approved', 'Approved'), 'blue'],
    submitted: [t('contractor.status.submitted', 'Submitted'), 'amber'],
    rejected: [t('contractor.status.rejected', 'Rejected'), 'red'],
  }
  // A status without an entry is shown as a neutral Draft, so a row always has a badge.
  const [label, tone] = badges[status] ?? [t('contractor.status.draft', 'Draft'), 'neutral']
  return <StatusBadge status={status} label={label} variant={tone} />
}
