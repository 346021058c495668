import { useQuery } from '@tanstack/react-query'
import { HandCoins } from 'lucide-react'
import { plainCoins } from '~/packages/core/coins'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { groupRows } from '~/modules/finance/services/groupRows'
import { LedgerView } from '~/modules/finance/services/LedgerView'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Tabs } from '~/shared/ui/Tabs'
import { agingBuckets, agingOf, bucketKeys, groupAgingByParty, type PartyAging } from './aging'
import type { Sheet, SheetRow } from './sheet'
import { SheetTable } from './SheetTable'
import { StatementPage } from './StatementPage'
import { openPapersQuery } from './statementsData'
import { useStatement } from './useStatement'

/** Who owes for how long, and whom we owe. Each currency stands by itself. */
export function AgedScreen() {
  const { t } = useTranslation('reports')
  const statement = useStatement()
  const { workspaceId, entityId, day, params, change } = statement
  const side = params.get('side') === 'payables' ? 'payables' : 'receivables'
  const isOwed = side === 'payables'
  const query = useQuery(openPapersQuery(workspaceId, side, day, entityId))
  const unknown = t('unknown', 'Unknown')
  const items = (query.data ?? []).map((paper) => ({
    ...paper,
    ...agingOf(paper.dueDate, day),
    partyId: paper.party?.id ?? 'unknown',
    partyName: paper.party?.name ?? unknown,
  }))
  const byCurrency = groupRows(items, ({ currency }) => currency)
    .map(([currency, own]) => ({ currency, aging: groupAgingByParty(own) }))
    .toSorted((one, other) => other.aging.grandTotal - one.aging.grandTotal)
  const bucketNames = bucketKeys.map((key) => t(agingBuckets[key].key, agingBuckets[key].english))
  const late = (days: number) =>
    days > 0
      ? t('daysLate', { defaultValue_one: '1 day late', defaultValue_other: '{{count}} days late', count: days })
      : t('notDue', 'Not due yet')
  const sheets = byCurrency.map(({ currency, aging }): Sheet => {
    const partyRows = aging.groups.flatMap(({ partyId, partyName, buckets, total, items: papers }): SheetRow[] => [
      {
        id: partyId,
        kind: 'title',
        name: partyName,
        cells: [
          late(Math.max(...papers.map(({ daysOverdue }) => daysOverdue))),
          ...bucketKeys.map((key) => buckets[key] || null),
          total,
        ],
      },
      ...papers.map(({ href, number, daysOverdue, bucket, outstanding }) => ({
        id: href,
        name: number,
        cells: [late(daysOverdue), ...bucketKeys.map((key) => (key === bucket ? outstanding : null)), outstanding],
        href,
      })),
    ])
    return {
      currency,
      columns: [
        { label: isOwed ? t('supplier', 'Supplier') : t('customer', 'Customer') },
        { label: t('state', 'State'), isText: true },
        ...bucketNames.map((label) => ({ label })),
        { label: t('totalIn', 'Total, {{currency}}', { currency }) },
      ],
      rows: [
        ...partyRows,
        {
          id: 'total',
          kind: 'result',
          name: t('finance:total', 'Total'),
          cells: [null, ...bucketKeys.map((key) => aging.totals[key]), aging.grandTotal],
        },
      ],
    }
  })
  const title = isOwed ? t('agedPayables', 'Aged Payables') : t('agedReceivables', 'Aged Receivables')
  return (
    <StatementPage
      type={`aged_${side}`}
      title={title}
      statement={statement}
      span="day"
      sheets={query.data && sheets}
      csv={{
        name: `aged-${side}-${day}`,
        rows: () => csvRows(byCurrency, isOwed ? 'Supplier' : 'Customer', bucketNames),
      }}
      choices={
        <Tabs
          variant="segmented"
          label={t('side', 'Whose money')}
          tabs={[
            { value: 'receivables', label: t('owedToUs', 'Owed to us') },
            { value: 'payables', label: t('weOwe', 'We owe') },
          ]}
          value={side}
          onChange={(next) => change({ side: next === 'payables' ? next : null })}
        />
      }
    >
      {(scroller) => (
        <LedgerView query={query} errorTitle={t('agedFailed', 'What is open could not be loaded')}>
          {() =>
            sheets.length === 0 ? (
              <EmptyState
                icon={HandCoins}
                title={
                  isOwed ? t('weOweNothing', 'We owe nobody anything') : t('nobodyOwes', 'Nobody owes us anything')
                }
              />
            ) : (
              sheets.map((sheet) => (
                <section key={sheet.currency} aria-label={sheet.currency} className="pb-8">
                  <SheetTable label={`${title}, ${sheet.currency}`} sheet={sheet} scroller={scroller} />
                </section>
              ))
            )
          }
        </LedgerView>
      )}
    </StatementPage>
  )
}

function csvRows(all: { currency: string; aging: PartyAging }[], party: string, buckets: string[]): string[][] {
  return all.flatMap(({ currency, aging }) => [
    ...(all.length > 1 ? [[currency]] : []),
    [party, ...buckets, 'Total'],
    ...aging.groups.map(({ partyName, buckets: sums, total }) => [
      partyName,
      ...bucketKeys.map((key) => plainCoins(sums[key], currency)),
      plainCoins(total, currency),
    ]),
    [
      'TOTAL',
      ...bucketKeys.map((key) => plainCoins(aging.totals[key], currency)),
      plainCoins(aging.grandTotal, currency),
    ],
  ])
}
