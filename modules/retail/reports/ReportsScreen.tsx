import { useSearchParams } from 'react-router'
import { VenuePage } from '~/modules/retail/services/VenuePage'
import type { Venue } from '~/modules/retail/services/venue'
import { useVenueToday } from '~/modules/retail/services/venueDay'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FilterBar } from '~/shared/ui/FilterBar'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { Tabs } from '~/shared/ui/Tabs'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { Insights } from './Insights'
import { PaymentsList } from './PaymentsList'
import { isPeriod, periodRange, periods, type Period } from './periods'
import { PeriodReport } from './PeriodReport'
import { SaleSheet } from './SaleSheet'
import { SalesHistory } from './SalesHistory'

const tabs = ['insights', 'period', 'sales', 'payments'] as const
type Tab = (typeof tabs)[number]

/** What the venue earns: the last weeks at a glance, and each order and payment of a period. */
export function ReportsScreen() {
  const { t } = useTranslation('shop')
  const [params, setParams] = useSearchParams()
  const tab: Tab = tabs.find((one) => one === params.get('tab')) ?? 'insights'
  return (
    <VenuePage title={t('nav:shopReports', 'Reports')} ground="sheet" scrolls={false}>
      {(venue) => (
        <>
          <Tabs
            isPageWide
            label={t('nav:shopReports', 'Reports')}
            value={tab}
            onChange={(next) => {
              const period = params.get('period')
              setParams({ tab: next, ...(period && { period }) }, { replace: true })
            }}
            tabs={[
              { value: 'insights', label: t('reports.insights', 'Insights') },
              { value: 'period', label: t('reports.period', 'Period') },
              { value: 'sales', label: t('reports.sales', 'Sales') },
              { value: 'payments', label: t('reports.payments', 'Payments') },
            ]}
          />
          {tab === 'insights' ? (
            <Insights key={venue.id} venue={venue} />
          ) : (
            <PeriodTab key={venue.id} tab={tab} venue={venue} />
          )}
        </>
      )}
    </VenuePage>
  )
}

function PeriodTab({ tab, venue }: { tab: Exclude<Tab, 'insights'>; venue: Venue }) {
  const { t } = useTranslation('shop')
  const [params, setParams] = useSearchParams()
  const today = useVenueToday(venue)
  const isPhone = useIsMobile()
  const asked = params.get('period')
  const period = isPeriod(asked) ? asked : 'today'
  const change = (changes: Record<string, string>, without = '') => {
    const next = { ...Object.fromEntries(params), ...changes }
    setParams(Object.fromEntries(Object.entries(next).filter(([name]) => name !== without)), { replace: true })
  }
  const options = Object.entries(periods).flatMap(([value, { key, english }]) =>
    isPeriod(value) ? [{ value, label: t(key, english) }] : [],
  )
  const choice = {
    hideLabel: true,
    label: t('reports.period', 'Period'),
    size: 'sm',
    options,
    value: period,
    onChange: (next: Period) => change({ period: next }),
  } as const
  const report = { venue, period, days: periodRange(period, today) }
  const sale = params.get('sale')
  return (
    <>
      <FilterBar>{isPhone ? <Select {...choice} /> : <SegmentedRadioGroup {...choice} />}</FilterBar>
      {tab === 'period' && <PeriodReport {...report} />}
      {tab === 'sales' && <SalesHistory {...report} />}
      {tab === 'payments' && <PaymentsList {...report} />}
      {sale && <SaleSheet key={sale} id={sale} venue={venue} onClose={() => change({}, 'sale')} />}
    </>
  )
}
