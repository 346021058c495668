/*
 * Shows what the platform spends on AI, with totals on top and one of several views below. The
 * main component holds the filters and passes them down as days, segment and a function that
 * writes an amount, so the parts below need not know the currency. Amounts stay in dollars until
 * they are written. The two special views have components of their own; the other breakdowns share
 * one table, whose columns depend on the breakdown.
 */
import { useQuery } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { exchangeRatesQuery } from '~/modules/operators/services/exchangeRatesData'
import { supportedCurrencies } from '~/modules/operators/services/exchangeRates'
import { WorkspaceName } from '~/modules/operators/services/WorkspaceName'
import { useFeatureName } from '~/packages/core/ai/useFeatureName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { writeDay } from '~/shared/ui/days'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { FilterBar } from '~/shared/ui/FilterBar'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { TrendLine } from '~/shared/ui/TrendLine'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { writeCost } from './costs'
import {
  aiCostsQuery,
  type Cost,
  type CostKind,
  type Days,
  type Segment,
  usePlatformSpend,
  voiceUsageQuery,
} from './healthData'
import { LatestRequests } from './LatestRequests'
import { AiFunctions } from './AiFunctions'

/**
 * The breakdowns the costs query knows, plus two views that are not breakdowns and never reach
 * that query.
 */
type Shown = CostKind | 'latest' | 'functions'

/** What AI costs the platform, by whatever may explain it. */
export function AiCosts() {
  const { t, i18n } = useTranslation('admin')
  const [by, setBy] = useState<Shown>('workspace')
  // Kept as text because it is the value of a dropdown option; it is turned into a number where it
  // is passed on.
  const [days, setDays] = useState<'1' | '7' | '30'>('1')
  // The choice is remembered while another breakdown is shown and applies again on the return to
  // services.
  const [segment, setSegment] = useState<Segment>('all')
  const [currency, setCurrency] = usePersistedState('zorvex:platform_currency', 'usd')
  const { data: exchange } = useQuery(exchangeRatesQuery)
  // Undefined until the rates have loaded, and also when they lack the chosen currency.
  const rate = exchange?.rates[currency]
  // Without a rate the amount is written as US dollars, so the number and its currency always
  // belong together. At a rate of 0.9 for eur, 10 dollars are written as 9 in eur; with no rate
  // they stay 10 in USD.
  const write = (dollars: number) =>
    rate === undefined ? writeCost(dollars, 'USD', i18n.language) : writeCost(dollars * rate, currency, i18n.language)
  // Only services can be told apart by whom they served.
  const served = by === 'service' ? segment : 'all'
  // A last update at time zero marks rates that are typical values, not fetched ones. Dollars need
  // no conversion and so no note, and while the rates are loading there is none either.
  const isOld = currency !== 'usd' && exchange?.lastUpdated.getTime() === 0
  // The totals stand outside the choice of view and stay whichever one is picked. Testing for the
  // two special views first also narrows the type, so the table gets a real breakdown. The
  // functions view takes neither the period nor the currency.
  return (
    <>
      <Totals days={Number(days) as Days} segment={served} write={write} />
      <FilterBar
        end={
          <>
            {isOld && (
              <span className="text-xs whitespace-nowrap text-muted-foreground">
                {t('costs.oldRates', 'At a typical exchange rate, not today’s')}
              </span>
            )}
            <DropdownSelect
              label={t('costs.currency', 'Currency')}
              options={supportedCurrencies.map((code) => ({ value: code, label: code.toUpperCase() }))}
              value={currency}
              onChange={setCurrency}
            />
          </>
        }
      >
        <DropdownSelect
          align="start"
          label={t('costs.by', 'Totals')}
          options={[
            { value: 'workspace', label: t('costs.workspace', 'By workspace') },
            { value: 'person', label: t('costs.person', 'By person') },
            { value: 'model', label: t('costs.model', 'By model') },
            { value: 'service', label: t('costs.service', 'By service') },
            { value: 'feature', label: t('costs.feature', 'By feature') },
            { value: 'step', label: t('costs.step', 'By automation step') },
            { value: 'day', label: t('costs.day', 'By day') },
            { value: 'latest', label: t('costs.latest', 'Latest requests') },
            { value: 'functions', label: t('costs.functions', 'Functions that use AI') },
          ]}
          value={by}
          onChange={setBy}
        />
        <DropdownSelect
          align="start"
          label={t('mailQueue.since', 'Since')}
          options={[
            { value: '1', label: t('costs.today', 'Today') },
            { value: '7', label: t('mailQueue.week', 'Last 7 days') },
            { value: '30', label: t('mailQueue.month', 'Last 30 days') },
          ]}
          value={days}
          onChange={setDays}
        />
        {by === 'service' && (
          <DropdownSelect
            align="start"
            label={t('costs.segment', 'Workspaces')}
            options={[
              { value: 'all', label: t('costs.all', 'All workspaces') },
              { value: 'enterprise', label: t('costs.enterprise', 'Enterprise') },
              { value: 'standard', label: t('costs.standard', 'All others') },
            ]}
            value={segment}
            onChange={setSegment}
          />
        )}
      </FilterBar>
      {by === 'functions' ? (
        <AiFunctions />
      ) : by === 'latest' ? (
        <LatestRequests days={Number(days) as Days} write={write} />
      ) : (
        <CostTable by={by} days={Number(days) as Days} segment={served} write={write} />
      )}
    </>
  )
}

/**
 * What the totals and the table have in common. The write function takes dollars and does the
 * conversion itself, so nothing should be converted before the call.
 */
type Written = { days: Days; segment: Segment; write: (dollars: number) => string }

function Totals({ days, segment, write }: Written) {
  const { t, i18n } = useTranslation('admin')
  const { data } = usePlatformSpend(segment, days)
  const { data: voices } = useQuery(voiceUsageQuery)
  const { data: byDay = [] } = useQuery(aiCostsQuery('day', days, 'all'))
  // The answer is a list, and its first row holds the totals. It is undefined while loading, which
  // leaves the figures without a value.
  const total = data?.[0]
  // Needs at least three days, since fewer make no useful line; the period of one day therefore
  // has none. The days are drawn in the reverse of the order they arrive in. This is done on a
  // copy, because the list belongs to the query cache and must not be changed in place. A day
  // without a known cost counts as zero.
  const trend = byDay.length > 2 && (
    <TrendLine data={byDay.map(({ cost = 0 }) => cost).toReversed()} color="currentColor" className="text-chart-1" />
  )
  const count = (number: number | undefined) => number?.toLocaleString(i18n.language)
  // Expects a fraction, not a number out of 100: 250 used of 1000 gives 0.25 and is written as
  // 25%.
  const percent = new Intl.NumberFormat(i18n.language, { style: 'percent' })
  // A dash stands for a cost that is not known. With 12 requests and a cost of 0 the figure is a
  // dash, while with no requests at all the zero is real and written as an amount. For the voice
  // service, a limit that is missing or zero reads as not connected, which also keeps the division
  // from running into zero.
  return (
    <div className="pt-4">
      <FigureStrip
        figures={[
          {
            label: t('costs.cost', 'Cost'),
            value: total && (total.cost || !total.calls ? write(total.cost) : '—'),
            isAmount: true,
            note: trend,
          },
          {
            label: t('costs.calls', 'Requests'),
            value: count(total?.calls),
            note:
              total &&
              t('costs.tokensOf', '{{number}} tokens', {
                number: count(total.tokens),
                count: total.tokens,
                defaultValue_one: '{{number}} token',
              }),
          },
          {
            label: t('workspaces.title', 'Workspaces'),
            value: count(total?.workspaces),
            note:
              total &&
              t('costs.peopleOf', '{{count}} people', { count: total.people, defaultValue_one: '{{count}} person' }),
          },
          {
            label: t('costs.voices', 'Voice service, this month'),
            value:
              voices &&
              (voices.isConnected && voices.limit
                ? percent.format((voices.used ?? 0) / voices.limit)
                : t('costs.notConnected', 'Not connected')),
          },
        ]}
      />
    </div>
  )
}

/**
 * One table for the breakdowns. Name and requests are always there. By step there is no cost and
 * no tokens, just credits; by workspace there are credits and the main use; the rest show failures
 * instead. A new breakdown gets the last set unless a condition below names it.
 */
function CostTable({ by, days, segment, write }: Written & { by: CostKind }) {
  const { t, i18n } = useTranslation('admin')
  const featureName = useFeatureName()
  // Names for the known services. A service that is not listed gives undefined, and nameOf then
  // shows the raw name.
  const services: Record<string, string | undefined> = {
    chat: t('costs.chat', 'Text'),
    image: t('costs.image', 'Images'),
    video: t('costs.video', 'Videos'),
    speech: t('costs.speech', 'Speech'),
    transcription: t('costs.transcription', 'Transcripts'),
    embeddings: t('costs.embeddings', 'Embeddings'),
  }
  const steps: Record<string, string | undefined> = {
    ai_decision: t('costs.decision', 'AI decides'),
    ai_agent: t('costs.agent', 'AI acts'),
  }
  // The first part that is not empty wins. By service, "chat" becomes "Text", while a service not
  // listed above falls through to its raw name. By workspace, a row without an id is the
  // platform's own use. The feature test applies to the whole choice before the question mark, so
  // names of other breakdowns pass unchanged, and a missing name ends as "Unknown".
  const nameOf = ({ name, workspaceId }: Cost) =>
    (by === 'service' && services[name ?? '']) ||
    (by === 'step' && steps[name ?? '']) ||
    (by === 'workspace' && !workspaceId && t('costs.platform', 'The platform itself')) ||
    (by === 'day' && writeDay(name ?? '', i18n.language)) ||
    (by === 'feature' && name ? featureName(name) : name) ||
    t('apiKeys.unknown', 'Unknown')
  // A missing number stays undefined and leaves its cell empty instead of showing a zero.
  const count = (number: number | undefined) => number?.toLocaleString(i18n.language)
  // Makes a column of numbers. The id is also the field that is read from the row, which is why
  // just these four names are allowed.
  const number = (id: 'calls' | 'failures' | 'tokens' | 'credits', label: string): TableColumn<Cost> => ({
    id,
    label,
    width: 110,
    isEnd: true,
    // Sorts by the number itself. As written text, "1,000" would come before "200".
    sortBy: (row) => row[id],
    cell: (row) => count(row[id]),
  })
  // The query depends on breakdown, period and segment, so changing one of them asks for other
  // rows. The name column sorts by the shown name, except by day: there it takes the raw value,
  // because a written date does not sort by time. In the list form the cost stands at the end of a
  // row, and by step, where there is no cost column, the credits do.
  return (
    <QueryView
      query={useQuery(aiCostsQuery(by, days, segment))}
      errorTitle={t('costs.notLoaded', 'The costs could not be loaded')}
      empty={<EmptyState icon={Sparkles} title={t('costs.none', 'Nobody used AI in this period')} />}
    >
      {(rows) => (
        <DataTable
          label={t('costs.title', 'Costs of AI')}
          rows={rows}
          nameOf={nameOf}
          columns={[
            {
              id: 'name',
              label: t('workspaces.name', 'Name'),
              width: 200,
              grow: 2,
              sortBy: by === 'day' ? (row) => row.name : nameOf,
              // A row with a workspace id is left to WorkspaceName, which gets the id and the raw
              // name. Other rows, the platform's own among them, show the name worked out above.
              cell: (row) =>
                row.workspaceId ? (
                  <WorkspaceName id={row.workspaceId} name={row.name} />
                ) : (
                  <span className="font-medium">{nameOf(row)}</span>
                ),
            },
            ...(by === 'step'
              ? []
              : [
                  {
                    id: 'cost',
                    label: t('costs.cost', 'Cost'),
                    width: 110,
                    stays: true,
                    isEnd: true,
                    // Sorts by dollars. One rate applies to the whole table, so the order holds in
                    // whichever currency is shown.
                    sortBy: (row: Cost) => row.cost,
                    // Nothing where no price is known.
                    cell: (row: Cost) => row.cost && write(row.cost),
                  },
                ]),
            number('calls', t('costs.calls', 'Requests')),
            ...(by === 'step' ? [] : [number('tokens', t('costs.tokens', 'Tokens'))]),
            ...(by === 'step' || by === 'workspace' ? [number('credits', t('costs.credits', 'Credits'))] : []),
            ...(by === 'step' || by === 'workspace' ? [] : [number('failures', t('costs.failures', 'Failed'))]),
            ...(by === 'workspace'
              ? [
                  {
                    id: 'mostly',
                    label: t('costs.mostly', 'Main use'),
                    width: 160,
                    // Holds the key of a feature, not its name, and can be missing; the cell is
                    // then empty.
                    cell: (row: Cost) => row.mostly && featureName(row.mostly),
                  },
                ]
              : []),
          ]}
          listRow={(row) => ({
            title: nameOf(row),
            end: row.cost ? write(row.cost) : by === 'step' && count(row.credits),
            detail: (
              <>
                {t('costs.callsOf', '{{number}} requests', {
                  number: count(row.calls),
                  count: row.calls,
                  defaultValue_one: '{{number}} request',
                })}
                {row.lastAt && (
                  <>
                    {' · '}
                    <Moment value={row.lastAt} />
                  </>
                )}
              </>
            ),
          })}
        />
      )}
    </QueryView>
  )
}
