import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSumFigure } from '~/shared/records/MoneySums'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { classes } from '~/shared/ui/classes'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { useToday } from '~/shared/ui/useToday'
import { dealStatsQuery, type DealFilter } from '~/modules/growth/services/deals/dealsData'
import { growthOf, type DealStageStats } from '~/modules/growth/services/deals/dealStats'
import { monthOf, quarterBefore, quarterOf } from './periods'
import { useDealReader } from '~/modules/growth/services/deals/useDealReader'

type Props = { filter: DealFilter; stats: DealStageStats | undefined }

/** What the deals in view come to. */
export function DealFigures({ filter, stats }: Props) {
  const { t, i18n } = useTranslation('crm')
  const reader = useDealReader()
  const today = useToday()
  const currency = useWorkspaceCurrency()
  const sumFigure = useSumFigure()
  const { data: quarter } = useQuery(dealStatsQuery(reader, filter, { closed: [quarterOf(today)] }))
  const { data: before } = useQuery(dealStatsQuery(reader, filter, { closed: [quarterBefore(today)] }))
  const { data: month } = useQuery(dealStatsQuery(reader, filter, { closing: [monthOf(today)] }))
  const growth = quarter && before && growthOf(quarter.wonValue, before.wonValue, currency)
  const won = sumFigure(t('deals.wonThisQuarter', 'Won this quarter'), quarter?.wonValue)
  return (
    <FigureStrip
      figures={[
        sumFigure(t('deals.pipeline', 'Open pipeline'), stats?.pipelineValue),
        sumFigure(t('deals.weighted', 'Weighted'), stats?.weightedValue),
        {
          ...won,
          note: (
            <>
              {growth !== undefined && growth !== 0 && (
                <span className={classes('me-2', growth > 0 && 'text-green-text')}>
                  {(growth / 100).toLocaleString(i18n.language, { style: 'percent', signDisplay: 'always' })}
                </span>
              )}
              {won.note}
            </>
          ),
        },
        {
          label: t('deals.closingThisMonth', 'Closing this month'),
          value:
            month &&
            t('deals.count', {
              defaultValue_one: '1 deal',
              defaultValue_other: '{{count}} deals',
              count: month.openDeals,
            }),
        },
      ]}
    />
  )
}
