import type { UseQueryResult } from '@tanstack/react-query'
import { Clock, TriangleAlert } from 'lucide-react'
import type { ReactNode, Ref } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { WidgetErrorBoundary } from '~/shared/errors/WidgetErrorBoundary'
import { classes } from '~/shared/ui/classes'
import { writeMoney } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { useNow } from '~/shared/ui/useNow'
import { WaitingFigure } from '~/shared/ui/WaitingFigure'
import { ChangeIndicator } from './ChangeIndicator'
import { freshnessLabel } from './freshness'
import { type Figures, figuresOf, type Insights } from './insights'
import { SavingsChart } from './SavingsChart'
import { savedSentence } from './savedSentence'
import { TopLists } from './TopLists'

type Props = {
  query: UseQueryResult<Insights>
  isCompared: boolean
  days: number
  inSameTime: (path: string) => string
  chart: Ref<HTMLDivElement>
  /** Shows the costs that the figures count with, to whoever may see them. */
  onCosts?: () => void
}

/** One sentence, four figures, how they came about, and who and what leads. */
export function Overview({ query, isCompared, days, inSameTime, chart, onCosts }: Props) {
  const { t } = useTranslation('insights')
  const title = t('failed', 'The figures could not be loaded')
  return (
    <>
      <WidgetErrorBoundary name={t('figures', 'Figures')}>
        <QueryView query={query} errorTitle={title} skeleton={<WaitingFigures />}>
          {(insights) => (
            <>
              <Headline insights={insights} onCosts={onCosts} />
              <FourFigures insights={insights} isCompared={isCompared} />
            </>
          )}
        </QueryView>
      </WidgetErrorBoundary>
      <WidgetErrorBoundary name={t('chart', 'Total saved by each day')}>
        {query.data ? (
          <SavingsChart
            chart={chart}
            days={query.data.saved_by_day}
            before={query.data.saved_by_day_before}
            isCompared={isCompared}
            firstDay={query.data.first_day}
            currency={query.data.currency}
          />
        ) : (
          query.isPending && <div aria-hidden className="mt-6 h-56 animate-skeleton rounded-lg bg-muted" />
        )}
      </WidgetErrorBoundary>
      <TopLists days={days} inSameTime={inSameTime} />
    </>
  )
}

function Headline({ insights, onCosts }: Pick<Props, 'onCosts'> & { insights: Insights }) {
  const { t, i18n } = useTranslation('insights')
  const fresh = freshnessLabel(new Date(insights.updated_at), t, i18n.language, useNow())
  const Icon = fresh.isStale ? TriangleAlert : Clock
  return (
    <header className="pt-7">
      <h2 className="heading text-2xl md:text-3xl">{savedSentence(insights, t, i18n.language)}</h2>
      <p
        className={classes(
          'mt-2 flex items-center gap-1.5 text-sm',
          fresh.isStale ? 'text-amber-text' : 'text-muted-foreground',
        )}
      >
        <Icon size={14} aria-hidden />
        {fresh.label}
        {onCosts && (
          <button type="button" onClick={onCosts} className="ms-2 font-medium text-primary-text hover:underline">
            {t('countsWith', 'The costs behind these figures')}
          </button>
        )}
      </p>
    </header>
  )
}

type FigureProps = { label: string; children: ReactNode; note?: ReactNode; change?: ReactNode }

const Figure = ({ label, children, note, change }: FigureProps) => (
  <div>
    <dt className="text-xs text-muted-foreground">{label}</dt>
    <dd className="tnum mt-1 flex flex-wrap items-baseline gap-x-2">
      <bdi className="heading text-2xl">{children}</bdi>
      {note && <span className="text-sm text-muted-foreground">{note}</span>}
      {change}
    </dd>
  </div>
)

const strip = 'mt-7 grid grid-cols-2 gap-x-6 gap-y-5 sm:flex sm:flex-wrap sm:gap-x-12'

function FourFigures({ insights, isCompared }: { insights: Insights; isCompared: boolean }) {
  const { t, i18n } = useTranslation('insights')
  const { now, before } = figuresOf(insights)
  const number = (value: number) => value.toLocaleString(i18n.language)
  const money = (value: number) => writeMoney(value, insights.currency, i18n.language)
  // Without the comparison the figures stay where they are.
  const change = (name: keyof Figures, write = number) => (
    <span className={isCompared ? undefined : 'invisible'}>
      <ChangeIndicator
        current={now[name]}
        previous={before[name]}
        before={t('valueBefore', '{{value}} in the {{count}} days before', {
          value: write(before[name]),
          count: insights.saved_by_day.length,
        })}
      />
    </span>
  )
  return (
    <dl className={strip}>
      <Figure label={t('saved', 'Saved')} change={change('saved', money)}>
        {money(now.saved)}
      </Figure>
      <Figure label={t('templatesUsed', 'Templates used')} change={change('used')}>
        {number(now.used)}
      </Figure>
      <Figure label={t('projectsBegun', 'Projects begun')} change={change('begun')}>
        {number(now.begun)}
      </Figure>
      <Figure
        label={t('peopleActive', 'People active')}
        note={t('ofSeats', 'of {{seats}}', { seats: number(insights.seats) })}
        change={change('people')}
      >
        {number(now.people)}
      </Figure>
    </dl>
  )
}

/** In the shape of the sentence and its figures. */
const WaitingFigures = () => (
  <>
    <div className="flex h-[92px] items-end pb-8">
      <WaitingFigure look="h-6 w-80 max-w-full" />
    </div>
    <div className={strip}>
      {['w-24', 'w-12', 'w-12', 'w-12'].map((width, index) => (
        <div key={index} className="flex h-12 items-end">
          <WaitingFigure look={`h-5 ${width}`} />
        </div>
      ))}
    </div>
  </>
)
