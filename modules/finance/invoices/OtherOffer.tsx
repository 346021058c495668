import { useQuery } from '@tanstack/react-query'
import { Files } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { billedOffer } from './invoiceSource'
import { invoicesOfDealQuery, type WholeInvoice } from './invoicesData'
import { useSalesPlace } from './place'

/** Says, above a draft, that another offer for its deal is billed already: both may ask for the same thing. */
export function OtherOffer({ invoice }: { invoice: WholeInvoice }) {
  const { t } = useTranslation('finance')
  const { addressOf } = useSalesPlace()
  const { data: others = [] } = useQuery(invoicesOfDealQuery(useWorkspaceId(), invoice.deal_id))
  const offer = billedOffer(invoice)
  const billed = others.filter((other) => {
    const itsOffer = billedOffer(other)
    return itsOffer && itsOffer !== offer && other.id !== invoice.id && !['voided', 'cancelled'].includes(other.status)
  })
  if (!offer || billed.length === 0) return null
  return (
    <p className="mb-4 flex items-center gap-2 rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
      <Files size={16} className="shrink-0" aria-hidden />
      <span className="min-w-0 flex-1">
        {t(
          'sales.otherOffer',
          'Another quote or proposal for this deal has been billed already. Make sure that nothing is billed twice:',
        )}{' '}
        {billed.map(({ id, invoice_number }, index) => (
          <span key={id}>
            {index > 0 && ', '}
            <Link to={addressOf('invoice', id)} className="font-medium underline">
              {invoice_number}
            </Link>
          </span>
        ))}
      </span>
    </p>
  )
}
