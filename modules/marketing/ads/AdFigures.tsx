import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ListState } from '~/shared/records/recordList'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { writeDay } from '~/shared/ui/days'
import { dayText, formatAdMoney, resolveAdDateRange } from './ads'
import { adCoverageQuery, adTotalsQuery } from './adsData'
import { sumsByCurrency } from './adSums'

/** What the listed campaigns cost and brought in. Two currencies are never added. */
export function AdFigures({ state, period }: { state: ListState; period: string }) {
  const { t, i18n } = useTranslation('ads')
  const { number } = useNumber()
  const workspaceId = useWorkspaceId()
  const { data, isError } = useQuery(adTotalsQuery(workspaceId, state, period))
  const { data: coverage } = useQuery(adCoverageQuery(workspaceId))
  const sums = data && sumsByCurrency(data)
  const money = (amounts: { amount: number; currency: string }[] | undefined) => {
    const [first, ...others] = amounts?.map((one) => formatAdMoney(one.amount, { currency: one.currency })) ?? []
    return {
      value: isError ? '—' : amounts && (first ?? '—'),
      note: others.length > 0 && t('andOther', 'and {{amounts}}', { amounts: others.join(comma()) }),
      isAmount: true,
    }
  }
  const count = (value: number | undefined) => (isError ? '—' : value === undefined ? undefined : number(value))
  const known = coverage?.[0]
  const range = resolveAdDateRange(period)
  // Of all results that are here, those of the period.
  const [first = '', last = ''] =
    known?.min_date && known.max_date
      ? [[known.min_date, dayText(range.from)].toSorted()[1], [known.max_date, dayText(range.to)].toSorted()[0]]
      : []
  return (
    <>
      <div className="pt-4">
        <FigureStrip
          figures={[
            { label: t('spend', 'Spend'), ...money(sums?.spend) },
            { label: t('conversions', 'Conversions'), value: count(sums?.conversions) },
            { label: t('costOfEach', 'Cost of each'), ...money(sums?.costOfEach) },
            { label: t('clicks', 'Clicks'), value: count(sums?.clicks) },
          ]}
        />
      </div>
      {first && first <= last && (
        <p className="shrink-0 px-4 pb-1 text-xs text-subtle-foreground md:px-6">
          {t('coverage', 'Results from {{first}} to {{last}}', {
            first: writeDay(first, i18n.language),
            last: writeDay(last, i18n.language),
          })}
        </p>
      )}
    </>
  )
}
