import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeExactly } from '~/shared/ui/money'

export function CreditAmount({ amount, currency }: { amount: number; currency: string | null }) {
  const { i18n } = useTranslation()
  return <bdi className="tnum font-medium">{writeExactly(amount, currency ?? 'USD', i18n.language)}</bdi>
}
