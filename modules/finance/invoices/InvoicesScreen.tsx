import { useQuery } from '@tanstack/react-query'
import { CircleCheck, Printer, Receipt } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { StatePills } from '~/shared/records/states'
import { useRecordList } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { useToday } from '~/shared/ui/useToday'
import { DueDate, InvoiceAmount, InvoiceBadge } from './InvoiceCells'
import { useInvoiceColumns } from './invoiceColumns'
import { InvoiceFigures } from './InvoiceFigures'
import { allInvoices, listedStates, type ListedState } from './invoices'
import { invoicesPageQuery, invoiceSumsQuery, type ListedInvoice } from './invoicesData'
import { ExportDocuments, NewDocument } from './ListActions'
import { useSalesPlace } from './place'
import { SalesPage } from './SalesPage'
import { sumInvoices } from './sumInvoices'
import { useInvoiceActions } from './useInvoiceActions'
import { useInvoiceRights } from './useInvoiceRights'
import { usePrintDocument } from './usePrintDocument'

const customerOf = ({ company, contact }: ListedInvoice) => company?.name ?? contact?.full_name ?? ''

export function InvoicesScreen() {
  const { t } = useTranslation('sales')
  const workspaceId = useWorkspaceId()
  const { selectedEntityId, selectedEntity } = useSelectedEntity()
  const workspaceCurrency = useWorkspaceCurrency()
  const currency = selectedEntity?.currency ?? workspaceCurrency
  const today = useToday()
  const { lists, addressOf } = useSalesPlace()
  const control = useRecordList(lists.invoice)
  const { state, setFilter } = control
  const page = useQuery(invoicesPageQuery(workspaceId, today, state, selectedEntityId))
  // The figures are those of the list; the number beside each state is that of the list with this state.
  const { search, filters } = state
  const { state: _, ...otherFilters } = filters
  const { data: sums } = useQuery(invoiceSumsQuery(workspaceId, today, selectedEntityId, { search, filters }))
  const { data: others } = useQuery(
    invoiceSumsQuery(workspaceId, today, selectedEntityId, { search, filters: otherFilters }),
  )
  const summary = sums && sumInvoices(sums, today, currency)
  const counts = others && sumInvoices(others, today, currency).counts
  const columns = useInvoiceColumns()
  const { canEdit } = useInvoiceRights()
  const { approve } = useInvoiceActions()
  const print = usePrintDocument()
  const chosen = (state.filters.state?.[0] ?? 'all') as 'all' | ListedState

  return (
    <SalesPage
      actions={
        <>
          <ExportDocuments kind="invoice" state={state} seller={selectedEntityId} />
          <NewDocument kind="invoice" />
        </>
      }
    >
      <div className="pt-3">
        <InvoiceFigures figures={summary} />
      </div>
      <StatePills
        states={listedStates}
        all={allInvoices}
        value={chosen}
        onChange={(next) => setFilter('state', next === 'all' ? [] : [next])}
        counts={counts}
      />
      <ListBar
        control={control}
        searchLabel={t('invoices.search', 'Search invoices')}
        columns={columns}
        without={['state']}
      />
      <RecordTable
        control={control}
        query={page}
        columns={columns}
        total={counts?.[chosen]}
        label={t('invoices.title', 'Invoices')}
        nameOf={(invoice) => invoice.invoice_number ?? ''}
        menuOf={(invoice) => [
          {
            label: t('finance:sales.downloadPdf', 'Download PDF'),
            icon: Printer,
            onSelect: () => print('invoice', invoice.id),
          },
          canEdit &&
            invoice.status === 'draft' && {
              label: t('finance:sales.approve', 'Approve'),
              icon: CircleCheck,
              onSelect: () => approve.mutate(invoice),
            },
        ]}
        listRow={(invoice) => ({
          href: addressOf('invoice', invoice.id),
          mark: <Avatar name={customerOf(invoice)} url={invoice.company?.logo_url} size={36} shape="square" />,
          title: customerOf(invoice),
          end: <InvoiceAmount invoice={invoice} />,
          detail: (
            <>
              {invoice.invoice_number} · <DueDate invoice={invoice} />
            </>
          ),
          badge: <InvoiceBadge invoice={invoice} />,
        })}
        empty={
          <EmptyState
            icon={Receipt}
            title={t('invoices.empty', 'No invoices yet')}
            text={t('invoices.use', 'Bill your customers, and see what is still unpaid')}
            actions={<NewDocument kind="invoice" />}
          />
        }
        noMatch={t('invoices.noMatch', 'No invoices match')}
        failed={t('invoices.failed', 'Invoices could not be loaded')}
      />
    </SalesPage>
  )
}
