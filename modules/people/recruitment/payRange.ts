/*
 * Writes pay as text: the Set merges equal ends, so 11 and 11 give one amount, and null or 0 drops
 * out.
 */
import { writeMoney } from '~/shared/ui/money'

type Paid = { salary_min: number | null; salary_max: number | null; salary_currency: string }

/** "€42,000 – €47,000", one amount, or nothing. */
export const payRange = ({ salary_min, salary_max, salary_currency }: Paid, language: string): string =>
  [...new Set([salary_min, salary_max])]
    .flatMap((amount) => (amount ? [writeMoney(amount, salary_currency, language)] : []))
    .join(' – ')
