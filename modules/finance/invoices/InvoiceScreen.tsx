import { useQuery, useQueryClient } from '@tanstack/react-query'
import { Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate, useParams } from 'react-router'
import { CompanyProperty } from '~/modules/growth/services/CompanyProperty'
import { useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { Button } from '~/shared/ui/Button'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { writeExactly } from '~/shared/ui/money'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { useToday } from '~/shared/ui/useToday'
import { DueDate, InvoiceAmount, InvoiceBadge, ShortDay } from './InvoiceCells'
import { InvoiceForm } from './InvoiceForm'
import { invoiceList, lineAmount, linesOf } from './invoices'
import { invoiceQuery, invoicesPageQuery, type WholeInvoice } from './invoicesData'
import { InvoicePaper } from './InvoicePaper'
import { InvoiceTotals } from './InvoiceTotals'
import { useInvoiceChanges } from './useInvoiceChanges'
import { useInvoiceRights } from './useInvoiceRights'

export function InvoiceScreen() {
  const { t } = useTranslation('sales')
  const { id = '' } = useParams()
  return (
    <RecordView
      query={useQuery(invoiceQuery(useWorkspaceId(), id))}
      failed={t('invoices.oneFailed', 'This invoice could not be loaded')}
      missing={t('invoices.missing', 'This invoice no longer exists, or you do not have access')}
      list={invoiceList}
    >
      {(invoice) => <InvoicePage invoice={invoice} />}
    </RecordView>
  )
}

function InvoicePage({ invoice }: { invoice: WholeInvoice }) {
  const { t } = useTranslation('sales')
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const { selectedEntityId } = useSelectedEntity()
  const { canEdit } = useInvoiceRights()
  const { remove } = useInvoiceChanges()
  const [opened, setOpened] = useState<'form' | 'deletion'>()
  const isOpen = canEdit && invoice.status === 'draft'
  const name = invoice.invoice_number ?? t('invoices.one', 'Invoice')
  const close = () => setOpened(undefined)
  return (
    <RecordPage
      kind="invoice"
      id={invoice.id}
      title={name}
      list={invoiceList}
      readPage={(state) => queryClient.fetchQuery(invoicesPageQuery(workspaceId, today, state, selectedEntityId))}
      actions={
        <>
          <InvoicePaper id={invoice.id} name={name} />
          {isOpen && (
            <Button icon={Pencil} onClick={() => setOpened('form')}>
              {t('invoices.edit', 'Edit')}
            </Button>
          )}
        </>
      }
      menu={
        isOpen
          ? [{ label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => setOpened('deletion') }]
          : undefined
      }
      details={<InvoiceDetails invoice={invoice} />}
    >
      <InvoiceContent invoice={invoice} />
      {opened === 'form' && <InvoiceForm draft={invoice} onClose={close} />}
      {opened === 'deletion' && (
        <ConfirmDialog
          title={t('invoices.deleteTitle', 'Delete {{name}}?', { name })}
          text={t('invoices.deleteText', 'The draft is deleted permanently, and its number is not used again.')}
          action={t('common:delete', 'Delete')}
          loading={remove.isPending}
          onConfirm={() => remove.mutate(invoice.id, { onSuccess: () => void navigate(invoiceList.href) })}
          onClose={close}
        />
      )}
    </RecordPage>
  )
}

function InvoiceDetails({ invoice }: { invoice: WholeInvoice }) {
  const { t } = useTranslation('sales')
  return (
    <>
      <p className="mb-3 flex items-center gap-3">
        <span className="heading text-2xl">
          <InvoiceAmount invoice={invoice} />
        </span>
        <InvoiceBadge invoice={invoice} />
      </p>
      <PropertyList>
        <CompanyProperty company={invoice.company} />
        <Property label={t('issued', 'Issued')} value={invoice.issue_date} show={(day) => <ShortDay day={day} />} />
        <Property label={t('due', 'Due')} value={invoice} show={() => <DueDate invoice={invoice} />} />
        <Property label={t('owner', 'Owner')} value={invoice.created_by} show={(id) => id && <Person id={id} />} />
      </PropertyList>
    </>
  )
}

/** The lines as they stand on the paper, with their sums. */
function InvoiceContent({ invoice }: { invoice: WholeInvoice }) {
  const { t, i18n } = useTranslation('sales')
  const currency = invoice.currency ?? 'USD'
  const lines = linesOf(invoice.items)
  return (
    <>
      {lines.length === 0 ? (
        <p className="py-6 text-center text-sm text-muted-foreground">{t('invoices.noLines', 'No lines yet')}</p>
      ) : (
        <table className="w-full text-sm">
          <thead className="border-b text-xs text-muted-foreground">
            <tr className="[&>th]:pb-2 [&>th]:font-medium">
              <th scope="col" className="text-start">
                {t('invoices.description', 'Description')}
              </th>
              <th scope="col" className="ps-4 text-end">
                {t('invoices.quantity', 'Quantity')}
              </th>
              <th scope="col" className="hidden ps-4 text-end sm:table-cell">
                {t('invoices.price', 'Price')}
              </th>
              <th scope="col" className="ps-4 text-end">
                {t('amount', 'Amount')}
              </th>
            </tr>
          </thead>
          <tbody>
            {lines.map((line) => (
              <tr key={line.id} className="border-b [&>td]:py-2.5">
                <td className="wrap-break-word">{line.description}</td>
                <td className="tnum ps-4 text-end">{(line.quantity ?? 1).toLocaleString(i18n.language)}</td>
                <td className="tnum hidden ps-4 text-end sm:table-cell">
                  {writeExactly(line.unit_price ?? 0, currency, i18n.language)}
                </td>
                <td className="tnum ps-4 text-end">
                  {writeExactly(lineAmount(line, currency), currency, i18n.language)}
                </td>
              </tr>
            ))}
          </tbody>
        </table>
      )}
      <div className="mt-4">
        <InvoiceTotals
          subtotal={invoice.subtotal ?? 0}
          tax={invoice.tax_amount ?? 0}
          taxRate={invoice.tax_rate}
          total={invoice.total ?? 0}
          currency={currency}
        />
      </div>
    </>
  )
}
