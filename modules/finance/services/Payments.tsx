import { BookX } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SideCard } from '~/shared/records/SideCard'
import { Button } from '~/shared/ui/Button'
import { TextLink } from '~/shared/ui/TextLink'
import { Amount, ShortDay } from './cells'
import { entryAddress } from './postings'

type Payment = { id: string; amount: number; paid_on: string; journal_entry_id: string | null; created_at: string }

type Props = {
  payments: Payment[]
  currency: string
  /** Posts one that the books refused, for whoever keeps them. */
  onPost?: (payment: Payment) => void
  isPosting: boolean
  /** Entries are seen by those who see the books. */
  seesBooks: boolean
}

/** What was paid for an invoice or a bill, each payment with its entry. */
export function Payments({ payments, currency, onPost, isPosting, seesBooks }: Props) {
  const { t } = useTranslation('bills')
  if (payments.length === 0) return null
  return (
    <div className="-mx-5 mt-4 -mb-5">
      <SideCard title={t('payments', 'Payments')} count={payments.length}>
        <ul className="text-sm">
          {payments
            .toSorted((a, b) => a.paid_on.localeCompare(b.paid_on) || a.created_at.localeCompare(b.created_at))
            .map((payment) => (
              <li key={payment.id} className="flex min-h-8 items-center gap-3 pointer-coarse:min-h-11">
                <ShortDay day={payment.paid_on} />
                <span className="flex-1 text-end font-medium">
                  <Amount value={payment.amount} currency={currency} />
                </span>
                {payment.journal_entry_id
                  ? seesBooks && <TextLink to={entryAddress(payment.journal_entry_id)}>{t('entry', 'Entry')}</TextLink>
                  : onPost && (
                      <Button size="xs" icon={BookX} loading={isPosting} onClick={() => onPost(payment)}>
                        {t('post', 'Post')}
                      </Button>
                    )}
              </li>
            ))}
        </ul>
      </SideCard>
    </div>
  )
}
