import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeMoney } from '~/shared/ui/money'

type Paid = { salary_currency: string; salary_frequency: string }

/** Says "€42,000 – €47,000 a year", "€11.40 an hour", or nothing. Its words are those of the careers page, which loads no others. */
export function usePay() {
  const { t, i18n } = useTranslation('jobs')
  return ({ salary_currency, salary_frequency }: Paid, ...amounts: (number | null)[]): string => {
    const written = amounts.flatMap((amount) => (amount ? [writeMoney(amount, salary_currency, i18n.language)] : []))
    const pay = [...new Set(written)].join(' – ')
    if (!pay) return ''
    const words: Record<string, string> = {
      monthly: t('aMonth', '{{pay}} a month', { pay }),
      weekly: t('aWeek', '{{pay}} a week', { pay }),
      hourly: t('anHour', '{{pay}} an hour', { pay }),
    }
    return words[salary_frequency] ?? t('aYear', '{{pay}} a year', { pay })
  }
}
