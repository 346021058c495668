/*
 * Reports the searches that led to ads being seen in a chosen period, as a table and as a CSV
 * export. The period selects the query, and its answer feeds both outputs. Cost and click rate
 * come from the same helpers in both, so the file and the table rest on the same figures.
 */
import { useQuery } from '@tanstack/react-query'
import { FileDown, Search } from 'lucide-react'
import { useState } from 'react'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { saveCsvAs } from '~/shared/records/csv'
import { Button } from '~/shared/ui/Button'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { EmptyState } from '~/shared/ui/EmptyState'
import { formatAdMoney, type AdPeriod } from '~/modules/marketing/ads/ads'
import type { AdCampaign } from '~/modules/marketing/ads/adsData'
import { useAdPeriods } from '~/modules/marketing/ads/useAdPeriods'
import { GoogleAnswer } from './GoogleAnswer'
import { clickRateOf, costOf, searchTermRows, type SearchTerm } from './keywords'
import { searchTermsQuery } from './keywordsData'
import { TableRoom } from './TableRoom'

/**
 * The answer is given an id for DataTable, and the search term itself serves as that id.
 */
type Row = SearchTerm & { id: string }

/**
 * Kept outside the component because it needs no state; the columns and the list form both use it.
 */
const nameOf = (row: Row) => row.searchTermView.searchTerm

/** What people had searched for who saw the ads in a period, and what that cost and brought in. */
export function SearchTerms({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  const { currency } = campaign
  const [period, setPeriod] = useState<AdPeriod>('last30')
  // The period is part of the query key, so each period is cached on its own and going back to one
  // can reuse its answer.
  const query = useQuery(searchTermsQuery(campaign, period))
  const periods = useAdPeriods()
  const { columns, clicksOf } = useTermColumns(currency)
  // The export is offered only when there are rows, and takes them in the order of the answer,
  // whatever sorting the table shows.
  return (
    <>
      <div className="mb-3 flex justify-end gap-2">
        {query.data && query.data.length > 0 && (
          <Button
            size="sm"
            icon={FileDown}
            onClick={() => saveCsvAs('search-terms-report', searchTermRows(query.data, currency))}
          >
            {t('csv', 'Export')}
          </Button>
        )}
        <DropdownSelect label={t('period', 'Period')} value={period} onChange={setPeriod} options={periods} />
      </div>
      <GoogleAnswer
        query={query}
        errorTitle={t('terms.failed', 'The search terms could not be loaded')}
        empty={<EmptyState icon={Search} title={t('terms.none', 'No searches in this period')} />}
      >
        {(terms) => (
          <TableRoom>
            <DataTable
              label={t('terms.title', 'Search terms')}
              rows={terms.map((term) => ({ ...term, id: term.searchTermView.searchTerm }))}
              columns={columns}
              nameOf={nameOf}
              listRow={(row) => ({
                title: nameOf(row),
                end: formatAdMoney(costOf(row), { currency }),
                detail: clicksOf(row),
              })}
            />
          </TableRoom>
        )}
      </GoogleAnswer>
    </>
  )
}

/**
 * Returns the columns and the text for clicks, which the list form shows as its detail.
 */
function useTermColumns(currency: string) {
  const { t } = useTranslation('ads')
  const { number, percent } = useNumber()
  // The plain count picks singular or plural, while clicks holds the same number formatted for
  // reading.
  const clicksOf = ({ metrics: { clicks } }: Row) =>
    t('terms.clicks', {
      defaultValue_one: '1 click',
      defaultValue_other: '{{clicks}} clicks',
      count: clicks,
      clicks: number(clicks),
    })
  // Makes a narrow column of numbers. The value is sorted raw and only written through the last
  // argument, so a cost of 2,500,000 micros sorts as 2.5 and is shown as money.
  const figure = (
    id: string,
    label: string,
    sortBy: (row: Row) => number,
    write: (value: number) => string = number,
  ): TableColumn<Row> => ({
    id,
    label,
    width: 84,
    grow: 0,
    isEnd: true,
    cell: (row) => write(sortBy(row)),
    sortBy,
  })
  // Where a figure needs more room, width comes after the spread and so replaces the 84 set by
  // figure. The rate is already in percent: 5 clicks from 200 impressions give 2.5, and no
  // impressions give 0.
  const columns: TableColumn<Row>[] = [
    { id: 'term', label: t('terms.one', 'Search term'), width: 180, grow: 2, cell: nameOf, sortBy: nameOf },
    figure('cost', t('terms.cost', 'Cost'), costOf, (cost) => formatAdMoney(cost, { currency })),
    figure('clicks', t('clicks', 'Clicks'), ({ metrics }) => metrics.clicks),
    { ...figure('conversions', t('conversions', 'Conversions'), ({ metrics }) => metrics.conversions), width: 120 },
    figure('rate', t('terms.rate', 'CTR'), clickRateOf, percent),
    { ...figure('impressions', t('impressions', 'Impressions'), ({ metrics }) => metrics.impressions), width: 120 },
  ]
  return { columns, clicksOf }
}
