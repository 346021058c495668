import { TrendingDown, TrendingUp } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ValueChange } from './contracts'

/** By how much a contract is worth more or less than the one before it. */
export function ContractChangeBadge({ change: { amount, pct } }: { change: ValueChange }) {
  const { t, i18n } = useTranslation('contracts')
  const isMore = amount >= 0
  const Icon = isMore ? TrendingUp : TrendingDown
  const share = pct?.toLocaleString(i18n.language, { minimumFractionDigits: 1, maximumFractionDigits: 1 })
  return (
    <span
      className={`tnum inline-flex items-center gap-1 text-xs font-medium whitespace-nowrap ${isMore ? 'text-green-text' : 'text-red-text'}`}
    >
      <Icon size={14} aria-hidden />
      <bdi>
        {isMore ? '+' : '−'}
        {Math.abs(amount).toLocaleString(i18n.language)}
      </bdi>
      {share !== undefined && (
        <bdi className="font-normal opacity-80">
          ({isMore && '+'}
          {share}%)
        </bdi>
      )}
      <span className="sr-only">{t('i18n.vsPreviousContract', 'vs previous contract')}</span>
    </span>
  )
}
