/*
 * Loads the daily numbers of a campaign for a chosen period and once more for the time before it,
 * then shows them as cards and as a table. The period is the only state, and both queries depend
 * on it, so they move together. QueryView follows the first query alone; the second one only feeds
 * the comparison in the cards. Totals are summed here in the browser from the days.
 */
import { useQuery } from '@tanstack/react-query'
import { ChartLine, Coins, Eye, MousePointerClick, Target } from 'lucide-react'
import { useState, type ComponentProps } from 'react'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Accordion } from '~/shared/ui/Accordion'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { TrendLine } from '~/shared/ui/TrendLine'
import { writeDay } from '~/shared/ui/days'
import { changeInPercent, formatAdMoney, type AdPeriod } from '~/modules/marketing/ads/ads'
import { adPerformanceQuery, type AdCampaign, type AdDay } from '~/modules/marketing/ads/adsData'
import { PanelErrorBoundary } from '~/modules/marketing/ads/PanelErrorBoundary'
import { useAdPeriods } from '~/modules/marketing/ads/useAdPeriods'
import { AdKpiCard } from './AdKpiCard'

/**
 * Adds up one number per day, picked by `of`. Days with a spend of 10 and 15 give 25, and an empty
 * list gives 0.
 */
const sum = (days: AdDay[], of: (day: AdDay) => number) => days.reduce((total, day) => total + of(day), 0)

/** What a campaign cost and brought in, day by day, against the same time before. */
export function AdResults({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  // The period shown first. It lives in this component, so it starts over at last30 when the
  // component is mounted anew.
  const [period, setPeriod] = useState<AdPeriod>('last30')
  const { id, workspace_id, currency } = campaign
  const query = useQuery(adPerformanceQuery(workspace_id, id, period))
  // The last argument asks for the time before the period. Until that answer is there, or if it
  // fails, `before` is an empty list and its sums are 0, while the results themselves are still
  // shown.
  const { data: before = [] } = useQuery(adPerformanceQuery(workspace_id, id, period, true))
  return (
    <>
      <div className="mb-4 flex justify-end">
        <DropdownSelect label={t('period', 'Period')} value={period} onChange={setPeriod} options={useAdPeriods()} />
      </div>
      <QueryView
        query={query}
        errorTitle={t('resultsFailed', 'The results could not be loaded')}
        empty={
          <EmptyState
            icon={ChartLine}
            title={t('noResults', 'No results in this period')}
            text={campaign.external_campaign_id ? undefined : t('noResultsYet', 'They arrive once the campaign runs')}
          />
        }
      >
        {(days) => (
          <>
            <Figures days={days} before={before} currency={currency} />
            <Days days={days} currency={currency} />
          </>
        )}
      </QueryView>
    </>
  )
}

/**
 * Builds the four cards from one list of descriptions. Each description says which number to take
 * from a day and how to write it, so a further figure needs only another entry.
 */
function Figures({ days, before, currency }: { days: AdDay[]; before: AdDay[]; currency: string }) {
  const { t } = useTranslation('ads')
  const { number } = useNumber()
  const cards = [
    {
      title: t('spend', 'Spend'),
      icon: Coins,
      // Picks the number from a day. Figure uses it for the total, for the time before and for the
      // trend line, so the three cannot drift apart.
      of: (day: AdDay) => day.spend,
      write: (value: number) => formatAdMoney(value, { currency }),
      invertColor: true,
    },
    { title: t('conversions', 'Conversions'), icon: Target, of: (day: AdDay) => day.conversions, write: number },
    { title: t('clicks', 'Clicks'), icon: MousePointerClick, of: (day: AdDay) => day.clicks, write: number },
    { title: t('impressions', 'Impressions'), icon: Eye, of: (day: AdDay) => day.impressions, write: number },
  ]
  // Each card has its own error boundary, so one that throws does not take the others with it. The
  // title is also the React key, so no two cards may share a title in any language.
  return (
    <div className="grid grid-cols-2 gap-3">
      {cards.map((card) => (
        <PanelErrorBoundary key={card.title} name={card.title}>
          <Figure {...card} days={days} before={before} />
        </PanelErrorBoundary>
      ))}
    </div>
  )
}

/**
 * Takes the looks of the card from the props of AdKpiCard, so the types stay in step. The value
 * and the change are left out because Figure works them out itself.
 */
type FigureProps = Pick<ComponentProps<typeof AdKpiCard>, 'title' | 'icon' | 'invertColor'> & {
  of: (day: AdDay) => number
  /**
   * Gets the total of the period, not the number of a single day.
   */
  write: (value: number) => string
  days: AdDay[]
  before: AdDay[]
}

/**
 * Turns the days into one total, its change and a trend line. With 10 and 15 now and 20 before,
 * the card writes 25, and changeInPercent gets 20 and then 25: the earlier sum goes first, and
 * swapping them would turn the comparison round. The line is left out for a single day, since it
 * takes two points to draw one.
 */
function Figure({ of, write, days, before, ...card }: FigureProps) {
  return (
    <AdKpiCard {...card} value={write(sum(days, of))} change={changeInPercent(sum(before, of), sum(days, of))}>
      {days.length > 1 && (
        <div className="mt-2 text-chart-1">
          <TrendLine data={days.map(of)} width={240} height={32} color="currentColor" className="max-w-full" />
        </div>
      )}
    </AdKpiCard>
  )
}

/**
 * The same days as a table inside an accordion, with the order of the rows turned round.
 * toReversed makes a copy for this; reversing in place would also change the list that the cards
 * draw their lines from and that the query holds.
 */
function Days({ days, currency }: { days: AdDay[]; currency: string }) {
  const { t, i18n } = useTranslation('ads')
  const { number } = useNumber()
  // Shared by the number columns, which line up at the end of the cell, unlike the day column at
  // the start.
  const head = 'py-2 text-end font-medium'
  const cell = 'tnum py-1.5 text-end'
  return (
    <Accordion
      sections={[
        {
          title: t('byDay', 'Day by day'),
          content: (
            <table className="mt-2 w-full text-sm">
              <thead className="border-b text-xs text-muted-foreground">
                <tr>
                  <th scope="col" className="py-2 text-start font-medium">
                    {t('day', 'Day')}
                  </th>
                  <th scope="col" className={head}>
                    {t('spend', 'Spend')}
                  </th>
                  <th scope="col" className={head}>
                    {t('clicks', 'Clicks')}
                  </th>
                  <th scope="col" className={head}>
                    {t('conversions', 'Conversions')}
                  </th>
                </tr>
              </thead>
              <tbody className="divide-y">
                {days.toReversed().map((day) => (
                  <tr key={day.id}>
                    <td className="py-1.5">{writeDay(day.date, i18n.language)}</td>
                    <td className={cell}>{formatAdMoney(day.spend, { currency })}</td>
                    <td className={cell}>{number(day.clicks)}</td>
                    <td className={cell}>{number(day.conversions)}</td>
                  </tr>
                ))}
              </tbody>
            </table>
          ),
        },
      ]}
    />
  )
}
