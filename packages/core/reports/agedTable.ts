import { plainCoins } from '~/packages/core/coins'
import { groupRows } from '~/packages/core/groupRows'
import { agingBuckets, agingOf, bucketKeys, groupAgingByParty } from './aging'
import type { Sheet, SheetRow, Words } from './sheet'

export type Side = 'receivables' | 'payables'

/** An invoice or a bill that somebody still has to pay. */
export type OpenPaper = {
  id: string
  number: string | null
  party_id: string | null
  party_name: string | null
  due_date: string
  outstanding: number
  currency: string
}

/** Who owes for how long, or whom we owe, each currency by itself, those with the most first. */
export function agedPapers({ t }: Pick<Words, 't'>, papers: OpenPaper[], day: string) {
  const unknown = t('reports:unknown', 'Unknown')
  const items = papers.map((paper) => ({
    ...paper,
    ...agingOf(paper.due_date, day),
    partyId: paper.party_id ?? 'unknown',
    partyName: paper.party_name ?? unknown,
  }))
  return groupRows(items, ({ currency }) => currency)
    .map(([currency, own]) => ({ currency, aging: groupAgingByParty(own) }))
    .toSorted((one, other) => other.aging.grandTotal - one.aging.grandTotal)
}
export type Aged = ReturnType<typeof agedPapers>[number]

const bucketNames = ({ t }: Pick<Words, 't'>) =>
  bucketKeys.map((key) => t(agingBuckets[key].key, agingBuckets[key].english))

export function agedTable(
  words: Words,
  { currency, aging }: Aged,
  side: Side,
  hrefOf?: (paperId: string) => string,
): Sheet {
  const { t } = words
  const late = (days: number) =>
    days > 0
      ? t('reports:daysLate', {
          defaultValue_one: '1 day late',
          defaultValue_other: '{{count}} days late',
          count: days,
        })
      : t('reports:notDue', 'Not due yet')
  const partyRows = aging.groups.flatMap(({ partyId, partyName, buckets, total, items }): SheetRow[] => [
    {
      id: partyId,
      kind: 'title',
      name: partyName,
      cells: [
        late(Math.max(...items.map(({ daysOverdue }) => daysOverdue))),
        ...bucketKeys.map((key) => buckets[key] || null),
        total,
      ],
    },
    ...items.map(({ id, number, daysOverdue, bucket, outstanding }) => ({
      id,
      name: number ?? '',
      cells: [late(daysOverdue), ...bucketKeys.map((key) => (key === bucket ? outstanding : null)), outstanding],
      href: hrefOf?.(id),
    })),
  ])
  return {
    currency,
    columns: [
      { label: side === 'payables' ? t('reports:supplier', 'Supplier') : t('reports:customer', 'Customer') },
      { label: t('reports:state', 'State'), isText: true },
      ...bucketNames(words).map((label) => ({ label })),
      { label: t('reports:totalIn', 'Total, {{currency}}', { currency }) },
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
}

/** The same for a file. */
export function agedCsv(words: Pick<Words, 't'>, all: Aged[], side: Side): string[][] {
  const party = side === 'payables' ? 'Supplier' : 'Customer'
  return all.flatMap(({ currency, aging }) => [
    ...(all.length > 1 ? [[currency]] : []),
    [party, ...bucketNames(words), 'Total'],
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
