/*
 * Defines the columns of the campaign table, each with its label, sort field, width and the way
 * its cell is drawn. The cells take their values from the listed ad alone, and money is written in
 * that ad's own currency. Amounts and counts that are not above zero leave an empty cell, except
 * for the budget, which is written in any case.
 */
import { text } from '~/packages/core/text'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { RecordLink } from '~/shared/ui/RecordLink'
import { Tag } from '~/shared/ui/Tag'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { adAddress, adPlatformNames, adPlatformOf, formatAdMoney } from './ads'
import { AdState } from './AdState'
import type { ListedAd } from './adsData'

function Count({ value }: { value: number }) {
  const { number } = useNumber()
  // For zero this returns false, which React draws as nothing.
  return value > 0 && <span className="tnum">{number(value)}</span>
}

export const adColumns: RecordColumn<ListedAd>[] = [
  {
    id: 'name',
    label: text('ads:labels.name', 'Name'),
    sort: 'name',
    width: 200,
    grow: 2,
    // Only the first label is written out and the rest are counted: three labels show as the first
    // and '+2'.
    cell: ({ id, name, labels }) => (
      <span className="flex items-center gap-1.5">
        <span className="min-w-0 font-medium">
          <RecordLink name={name} href={adAddress(id)} hasMark={false} />
        </span>
        {labels[0] && <Tag>{labels[0]}</Tag>}
        {labels.length > 1 && <Tag>+{labels.length - 1}</Tag>}
      </span>
    ),
  },
  {
    id: 'status',
    label: text('ads:labels.status', 'Status'),
    sort: 'status',
    width: 220,
    stays: true,
    cell: (ad) => <AdState ad={ad} />,
  },
  {
    id: 'platform',
    label: text('ads:i18n.platform', 'Platform'),
    sort: 'platform',
    width: 100,
    // adPlatformOf narrows the stored text to a known platform first, so the lookup always finds a
    // name.
    cell: ({ platform }) => adPlatformNames[adPlatformOf(platform)],
  },
  {
    id: 'account',
    label: text('ads:i18n.account', 'Account'),
    sort: 'account_name',
    width: 140,
    grow: 1,
    // The id stands in only for a name that is null or undefined; an empty name stays empty.
    cell: ({ account_name, network_account_id }) => account_name ?? network_account_id,
  },
  {
    id: 'budget',
    label: text('ads:budget', 'Budget'),
    sort: 'budget_amount',
    width: 96,
    isEnd: true,
    // Whole budgets drop their decimals and others get two: 30 is written as $30, 12.5 as $12.50.
    cell: ({ budget_amount, currency }) => (
      <span className="tnum">{formatAdMoney(budget_amount, { currency, decimals: budget_amount % 1 ? 2 : 0 })}</span>
    ),
  },
  {
    id: 'spend',
    label: text('ads:spend', 'Spend'),
    sort: 'spend',
    width: 120,
    isEnd: true,
    cell: ({ spend, currency }) =>
      spend > 0 && <span className="tnum font-medium">{formatAdMoney(spend, { currency })}</span>,
  },
  {
    id: 'conversions',
    label: text('ads:conversions', 'Conversions'),
    sort: 'conversions',
    width: 116,
    isEnd: true,
    cell: ({ conversions }) => <Count value={conversions} />,
  },
  {
    id: 'clicks',
    label: text('ads:clicks', 'Clicks'),
    sort: 'clicks',
    width: 80,
    isEnd: true,
    cell: ({ clicks }) => <Count value={clicks} />,
  },
]
