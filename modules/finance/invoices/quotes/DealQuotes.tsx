import { useQuery } from '@tanstack/react-query'
import { Link, useNavigate } from 'react-router'
import { InvoiceAmount } from '~/modules/finance/invoices/InvoiceCells'
import { useInvoiceRights } from '~/modules/finance/invoices/useInvoiceRights'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { SideCard } from '~/shared/records/SideCard'
import { QuoteBadge } from './quoteColumns'
import { quoteLists } from './quotes'
import { quotesOfDealQuery } from './quotesData'

/** On the page of a deal: what was offered for it. */
export function DealQuotes({ recordId }: PartProps) {
  const { t } = useTranslation('sales')
  const navigate = useNavigate()
  const { canEdit } = useInvoiceRights()
  const { data: quotes = [] } = useQuery(quotesOfDealQuery(useWorkspaceId(), recordId))
  const { href } = quoteLists.customers
  const write = () => void navigate(`${href}/new?deal=${recordId}`)
  if (quotes.length === 0 && !canEdit) return null
  return (
    <SideCard
      title={t('nav:quotes', 'Quotes')}
      count={quotes.length || undefined}
      add={canEdit ? { label: t('quotes.newTitle', 'New Quote'), onClick: write } : undefined}
    >
      {quotes.map((quote) => (
        <Link
          key={quote.id}
          to={`${href}/${quote.id}`}
          className="-mx-2 mt-1 flex items-center gap-2 rounded-sm px-2 py-1 pointer-coarse:min-h-11 text-sm hover:bg-hover"
        >
          <span className="min-w-0 flex-1 truncate font-medium">{quote.quote_number}</span>
          <QuoteBadge quote={quote} />
          <InvoiceAmount invoice={{ ...quote, due_date: null }} />
        </Link>
      ))}
    </SideCard>
  )
}
