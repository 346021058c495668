/*
 * Shows the debit and credit totals of the opening lines, and how far apart they are, in a bar
 * that sticks to the bottom. It keeps no state: the sums are computed anew from the lines on each
 * render.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLedgerAmounts } from '~/modules/finance/services/useLedgerAmounts'
import { sumsOf, type OpeningLine } from './openingBalances'

/** Both sides so far, in view while one types. */
export function BalanceSums({ lines }: { lines: OpeningLine[] }) {
  const { t } = useTranslation('finance')
  const { currency, write } = useLedgerAmounts()
  const { debit, credit, difference } = sumsOf(lines)
  // A difference of 0.01 or less is not mentioned. The element around it stays even then, as its
  // auto margin pushes the two sums to the end of the row.
  return (
    <dl
      aria-live="polite"
      className="sticky bottom-0 flex flex-wrap justify-end gap-x-8 gap-y-1 border-t border-foreground bg-card py-2.5 text-sm"
    >
      <div className="me-auto font-semibold text-amber-text">
        {difference > 0.01 && t('entry.apart', '{{difference}} apart', { difference: write(difference) })}
      </div>
      <div className="flex gap-3">
        <dt className="text-muted-foreground">{t('debitIn', 'Debit, {{currency}}', { currency })}</dt>
        <dd className="tnum font-semibold">{write(debit)}</dd>
      </div>
      <div className="flex gap-3">
        <dt className="text-muted-foreground">{t('creditIn', 'Credit, {{currency}}', { currency })}</dt>
        <dd className="tnum font-semibold">{write(credit)}</dd>
      </div>
    </dl>
  )
}
