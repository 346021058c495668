import { text, type Text } from '~/packages/core/text'
import { groupRows } from '~/packages/core/groupRows'
import { sumOf } from '~/packages/core/sumOf'

export type AgingBucket = 'current' | '1-30' | '31-60' | '61-90' | '90+'

export const agingBuckets: Record<AgingBucket, Text> = {
  current: text('reports:aging.current', 'Current'),
  '1-30': text('reports:aging.to30', '1–30 days'),
  '31-60': text('reports:aging.to60', '31–60 days'),
  '61-90': text('reports:aging.to90', '61–90 days'),
  '90+': text('reports:aging.over90', 'Over 90 days'),
}
export const bucketKeys = Object.keys(agingBuckets) as AgingBucket[]

export function bucketOf(daysOverdue: number): AgingBucket {
  if (daysOverdue <= 0) return 'current'
  if (daysOverdue <= 30) return '1-30'
  if (daysOverdue <= 60) return '31-60'
  return daysOverdue <= 90 ? '61-90' : '90+'
}

/** How late a paper is on a day. */
export function agingOf(dueDate: string, day: string) {
  const daysOverdue = (Date.parse(day) - Date.parse(dueDate)) / 86_400_000
  return { daysOverdue, bucket: bucketOf(daysOverdue) }
}

type AgingItem = { partyId: string; partyName: string; bucket: AgingBucket; outstanding: number }

const noSums = () => Object.fromEntries(bucketKeys.map((key) => [key, 0])) as Record<AgingBucket, number>

/** What each party owes or is owed by age, those with the most first. */
export function groupAgingByParty<Item extends AgingItem>(items: Item[]) {
  const totals = noSums()
  const groups = groupRows(items, ({ partyId }) => partyId).map(([partyId, own]) => {
    const buckets = noSums()
    for (const { bucket, outstanding } of own) {
      buckets[bucket] = sumOf([buckets[bucket], outstanding])
      totals[bucket] = sumOf([totals[bucket], outstanding])
    }
    return { partyId, partyName: own[0]?.partyName ?? '', buckets, total: sumOf(Object.values(buckets)), items: own }
  })
  return {
    groups: groups.toSorted((one, other) => other.total - one.total),
    totals,
    grandTotal: sumOf(Object.values(totals)),
  }
}
