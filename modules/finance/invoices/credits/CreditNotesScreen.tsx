import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Printer, Send, TicketMinus, Trash2 } from 'lucide-react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SalesPage } from '~/modules/finance/invoices/SalesPage'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useInvoiceRights } from '~/modules/finance/invoices/useInvoiceRights'
import { usePrintDocument } from '~/modules/finance/invoices/usePrintDocument'
import { AmountWithLeft, ShortDay } from '~/modules/finance/services/cells'
import { customerColumn } from '~/modules/finance/invoices/customerColumn'
import { text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable, type RecordColumn } from '~/shared/records/RecordTable'
import { StateBadge, StatePills } from '~/shared/records/states'
import { useRecordList } from '~/shared/records/useRecordList'
import { EmptyState } from '~/shared/ui/EmptyState'
import { RecordLink } from '~/shared/ui/RecordLink'
import {
  allCredits,
  askToDeleteCredit,
  creditAddress,
  creditList,
  creditStates,
  mayDelete,
  stateOfCredit,
  type CreditState,
} from './credits'
import { CreditAmount } from './CreditAmount'
import { creditNotesQuery, deleteCredit, type ListedCredit } from './creditsData'

const columns: RecordColumn<ListedCredit>[] = [
  {
    id: 'number',
    label: text('sales:number', 'Number'),
    sort: 'credit_number',
    width: 116,
    grow: 0,
    cell: (credit) => <RecordLink name={credit.credit_number ?? '—'} href={creditAddress(credit.id)} hasMark={false} />,
  },
  customerColumn,
  { id: 'reason', label: text('finance:creditNotes.reason', 'Reason'), width: 180, cell: ({ reason }) => reason },
  {
    id: 'invoice',
    label: text('nav:invoice', 'Invoice'),
    width: 116,
    cell: ({ invoice }) => invoice?.invoice_number,
  },
  {
    id: 'status',
    label: text('sales:status', 'Status'),
    width: 124,
    stays: true,
    cell: (credit) => <StateBadge states={creditStates} state={stateOfCredit(credit)} stored={credit.status} />,
  },
  {
    id: 'created',
    label: text('sales:issued', 'Issued'),
    sort: 'issue_date',
    width: 118,
    cell: ({ issue_date }) => <ShortDay day={issue_date} />,
  },
  {
    id: 'total',
    label: text('sales:amount', 'Amount'),
    sort: 'total',
    width: 124,
    isEnd: true,
    stays: true,
    cell: ({ total, currency }) => <CreditAmount amount={total} currency={currency} />,
  },
  {
    id: 'left',
    label: text('finance:creditNotes.leftColumn', 'Left'),
    sort: 'remaining_credit',
    width: 124,
    isEnd: true,
    cell: ({ remaining_credit, currency }) => <CreditAmount amount={remaining_credit} currency={currency} />,
  },
]

/** What customers need not pay. A credit is made on the page of its invoice. */
export function CreditNotesScreen() {
  const { t } = useTranslation('finance')
  const control = useRecordList(creditList)
  const { state, setFilter } = control
  const { selectedEntityId } = useSelectedEntity()
  const page = useQuery(creditNotesQuery(useWorkspaceId(), state, selectedEntityId))
  const queryClient = useQueryClient()
  const { canEdit, keepsBooks } = useInvoiceRights()
  const navigate = useNavigate()
  const print = usePrintDocument()
  const remove = useMutation({
    mutationFn: deleteCredit,
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['credit-notes'] }),
    meta: { failureTitle: t('creditNotes.notDeleted', 'The credit note could not be deleted') },
  })
  return (
    <SalesPage>
      <div className="pt-3">
        <StatePills
          counts={{}}
          states={creditStates}
          all={allCredits}
          value={(state.filters.status?.[0] ?? 'all') as 'all' | CreditState}
          onChange={(next) => setFilter('status', next === 'all' ? [] : [next])}
        />
      </div>
      <ListBar
        control={control}
        searchLabel={t('creditNotes.search', 'Search credit notes')}
        columns={columns}
        without={['status']}
      />
      <RecordTable
        control={control}
        query={page}
        columns={columns}
        label={t('sales.creditNotes', 'Credit notes')}
        nameOf={({ credit_number }) => credit_number ?? ''}
        menuOf={(credit) => [
          {
            label: t('sales.downloadPdf', 'Download PDF'),
            icon: Printer,
            onSelect: () => print('credit_note', credit.id),
          },
          canEdit &&
            credit.status !== 'voided' && {
              label: t('creditNotes.send', 'Send to customer'),
              icon: Send,
              onSelect: () => void navigate(`${creditAddress(credit.id)}?send`),
            },
          keepsBooks &&
            mayDelete(credit) && {
              label: t('common:delete', 'Delete'),
              icon: Trash2,
              danger: true,
              onSelect: () => void askToDeleteCredit(credit, t).then((isSure) => isSure && remove.mutate(credit.id)),
            },
        ]}
        listRow={(credit) => ({
          href: creditAddress(credit.id),
          title: credit.company?.name ?? credit.contact?.full_name ?? '',
          end: <AmountWithLeft total={credit.total} left={credit.remaining_credit} currency={credit.currency} />,
          detail: [credit.credit_number, credit.reason].filter(Boolean).join(' · '),
          badge: <StateBadge states={creditStates} state={stateOfCredit(credit)} stored={credit.status} />,
        })}
        empty={
          <EmptyState
            icon={TicketMinus}
            title={t('creditNotes.empty', 'No credit notes yet')}
            text={t(
              'creditNotes.use',
              'Open an invoice and choose Credit to take something off what its customer owes',
            )}
          />
        }
        noMatch={t('creditNotes.noMatch', 'No credit notes match')}
        failed={t('creditNotes.failed', 'Credit notes could not be loaded')}
      />
    </SalesPage>
  )
}
