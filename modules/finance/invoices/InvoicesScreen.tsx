import { useQuery } from '@tanstack/react-query'
import { Plus, Receipt } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { CompanyChoice } from '~/modules/legal/services/CompanyChoice'
import { useSelectedEntity } from '~/modules/legal/services/useSelectedEntity'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { useToday } from '~/shared/ui/useToday'
import { DueDate, InvoiceAmount, InvoiceBadge } from './InvoiceCells'
import { invoiceColumns } from './invoiceColumns'
import { InvoiceFigures } from './InvoiceFigures'
import { InvoiceForm } from './InvoiceForm'
import { allInvoices, invoiceAddress, invoiceList, invoiceStates, type InvoiceState } from './invoices'
import { invoicesPageQuery, invoiceSumsQuery, pageSize, type ListedInvoice } from './invoicesData'
import { sumInvoices } from './sumInvoices'
import { useInvoiceRights } from './useInvoiceRights'

const customerOf = ({ company, contact }: ListedInvoice) => company?.name ?? contact?.full_name ?? ''

export function InvoicesScreen() {
  const { t } = useTranslation('sales')
  const workspaceId = useWorkspaceId()
  const { selectedEntityId, selectedEntity } = useSelectedEntity()
  const workspaceCurrency = useWorkspaceCurrency()
  const currency = selectedEntity?.currency ?? workspaceCurrency
  const today = useToday()
  const control = useRecordList(invoiceList)
  const { state, setFilter, openNew, closeNew, showNewest, newWith } = control
  const page = useQuery(invoicesPageQuery(workspaceId, today, state, selectedEntityId))
  const { data: sums } = useQuery(invoiceSumsQuery(workspaceId, today, selectedEntityId))
  const summary = sums && sumInvoices(sums, today, currency)
  const { canEdit } = useInvoiceRights()
  const newInvoice = canEdit && (
    <Button variant="primary" icon={Plus} onClick={() => openNew()}>
      {t('sell.newInvoice', 'New Invoice')}
    </Button>
  )
  const states = Object.entries({ all: allInvoices, ...invoiceStates }) as ['all' | InvoiceState, typeof allInvoices][]

  return (
    <Page
      title={t('invoices.title', 'Invoices')}
      ground="sheet"
      scrolls={false}
      actions={
        <>
          <CompanyChoice />
          {newInvoice}
        </>
      }
    >
      <InvoiceFigures figures={summary} />
      <div className="shrink-0">
        <Tabs
          isPageWide
          label={t('status', 'Status')}
          value={(state.filters.state?.[0] ?? 'all') as 'all' | InvoiceState}
          onChange={(next) => setFilter('state', next === 'all' ? [] : [next])}
          tabs={states.map(([value, { label }]) => ({
            value,
            label: t(label.key, label.english),
            count: summary?.counts[value],
          }))}
        />
      </div>
      <ListBar
        control={control}
        searchLabel={t('invoices.search', 'Search invoices')}
        columns={invoiceColumns}
        without={['state']}
      />
      <RecordTable
        control={control}
        query={page}
        columns={invoiceColumns}
        pageSize={pageSize}
        label={t('invoices.title', 'Invoices')}
        nameOf={(invoice) => invoice.invoice_number ?? ''}
        listRow={(invoice) => ({
          href: invoiceAddress(invoice.id),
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
            actions={newInvoice}
          />
        }
        noMatch={t('invoices.noMatch', 'No invoices match')}
        failed={t('invoices.failed', 'Invoices could not be loaded')}
      />
      {newWith !== undefined && canEdit && <InvoiceForm onClose={closeNew} onCreated={showNewest} />}
    </Page>
  )
}
