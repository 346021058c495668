import { useBooksCurrency } from '~/modules/finance/services/useBooksCurrency'
import { useQuery } from '@tanstack/react-query'
import { FileText } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSumFigure } from '~/shared/records/MoneySums'
import { addTo, type Sums } from '~/shared/records/sums'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable } from '~/shared/records/RecordTable'
import { StatePills } from '~/shared/records/states'
import { useRecordList } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { useToday } from '~/shared/ui/useToday'
import { InvoiceAmount } from '~/modules/finance/invoices/InvoiceCells'
import { ExportDocuments, NewDocument } from '~/modules/finance/invoices/ListActions'
import { useSalesPlace } from '~/modules/finance/invoices/place'
import { SalesPage } from '~/modules/finance/invoices/SalesPage'
import { QuoteBadge, useQuoteColumns } from './quoteColumns'
import { allQuotes, quoteStates, type QuoteState } from './quotes'
import { quotesPageQuery, quoteSumsQuery, type ListedQuote } from './quotesData'

const customerOf = ({ company, contact }: ListedQuote) => company?.name ?? contact?.full_name ?? ''

/** What was offered, and what became of it. */
export function QuotesScreen() {
  const { t } = useTranslation('sales')
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const { selectedEntityId } = useSelectedEntity()
  const { lists, addressOf } = useSalesPlace()
  const control = useRecordList(lists.quote)
  const { state, setFilter } = control
  const page = useQuery(quotesPageQuery(workspaceId, today, state, selectedEntityId))
  const { data: sums } = useQuery(quoteSumsQuery(workspaceId, today, selectedEntityId))
  const columns = useQuoteColumns()
  const sumFigure = useSumFigure(useBooksCurrency())
  const figure = (label: string, wanted: QuoteState) => {
    const amounts: Sums = {}
    for (const row of sums ?? []) if (row.state === wanted) addTo(amounts, row.currency, row.amount)
    return sumFigure(label, sums && amounts)
  }
  const counts: Partial<Record<'all' | QuoteState, number>> = { all: 0 }
  for (const { state: own, quote_count } of sums ?? []) {
    counts.all = (counts.all ?? 0) + quote_count
    counts[own as QuoteState] = (counts[own as QuoteState] ?? 0) + quote_count
  }

  return (
    <SalesPage
      actions={
        <>
          <ExportDocuments kind="quote" state={state} seller={selectedEntityId} />
          <NewDocument kind="quote" />
        </>
      }
    >
      <div className="pt-3">
        <FigureStrip
          figures={[
            figure(t('quotes.inDraft', 'In draft'), 'draft'),
            figure(t('quotes.waiting', 'Waiting for an answer'), 'sent'),
            figure(t('quotes.accepted', 'Accepted'), 'accepted'),
          ]}
        />
      </div>
      <StatePills
        states={quoteStates}
        all={allQuotes}
        value={(state.filters.state?.[0] ?? 'all') as 'all' | QuoteState}
        onChange={(next) => setFilter('state', next === 'all' ? [] : [next])}
        counts={sums && counts}
      />
      <ListBar
        control={control}
        searchLabel={t('quotes.search', 'Search quotes')}
        columns={columns}
        without={['state']}
      />
      <RecordTable
        control={control}
        query={page}
        columns={columns}
        label={t('nav:quotes', 'Quotes')}
        nameOf={(quote) => quote.quote_number ?? ''}
        listRow={(quote) => ({
          href: addressOf('quote', quote.id),
          mark: <Avatar name={customerOf(quote)} url={quote.company?.logo_url} size={36} shape="square" />,
          title: customerOf(quote),
          end: <InvoiceAmount invoice={{ ...quote, due_date: null }} />,
          detail: [quote.quote_number, quote.title].filter(Boolean).join(' · '),
          badge: <QuoteBadge quote={quote} />,
        })}
        empty={
          <EmptyState
            icon={FileText}
            title={t('quotes.empty', 'No quotes yet')}
            text={t('quotes.use', 'Offer something at a price, and turn it into an invoice once it is accepted')}
            actions={<NewDocument kind="quote" />}
          />
        }
        noMatch={t('quotes.noMatch', 'No quotes match')}
        failed={t('quotes.failed', 'Quotes could not be loaded')}
      />
    </SalesPage>
  )
}
