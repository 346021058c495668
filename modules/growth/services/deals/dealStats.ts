import type { Deal } from '~/shared/customers/deal'
import { canonicalDealStage, isOpenDealStage, pipelineStages, type StageMappings } from '~/shared/customers/dealStages'
import { addTo, type Sums } from '~/shared/records/sums'
import type { Database } from '~/packages/db/database.types'

/** What the deals of one stored stage and one currency come to. */
export type StageRow = Database['public']['Functions']['get_hub_deal_stage_stats']['Returns'][number]

export type DealStageStats = {
  totalDeals: number
  openDeals: number
  pipelineValue: Sums
  weightedValue: Sums
  wonValue: Sums
  byStage: Record<string, { count: number; value: Sums }>
}

export function dealStageStats(rows: StageRow[], mappings?: StageMappings): DealStageStats {
  const stats: DealStageStats = {
    totalDeals: 0,
    openDeals: 0,
    pipelineValue: {},
    weightedValue: {},
    wonValue: {},
    byStage: Object.fromEntries(pipelineStages.map(({ id }) => [id, { count: 0, value: {} }])),
  }
  for (const { stage: stored, currency, deal_count, total_value, weighted_value } of rows) {
    const stage = canonicalDealStage(stored, mappings)
    const ofStage = (stats.byStage[stage] ??= { count: 0, value: {} })
    ofStage.count += deal_count
    addTo(ofStage.value, currency, total_value)
    stats.totalDeals += deal_count
    if (isOpenDealStage(stored, mappings)) {
      stats.openDeals += deal_count
      addTo(stats.pipelineValue, currency, total_value)
      addTo(stats.weightedValue, currency, weighted_value)
    } else if (stage === 'won') {
      addTo(stats.wonValue, currency, total_value)
    }
  }
  return stats
}

/** How much more it is than before, in percent; undefined where there is nothing to compare with. */
export function growthOf(now: Sums, before: Sums, currency = 'USD'): number | undefined {
  const earlier = before[currency]
  return earlier ? Math.round(((now[currency] ?? 0) / earlier - 1) * 100) : undefined
}

type Counted = Pick<Deal, 'stage' | 'currency' | 'value' | 'probability'>

/** The sums after a deal was moved, before the database has counted again. */
export function moveInStats(rows: StageRow[], deal: Counted, stage: string): StageRow[] {
  const currency = deal.currency ?? 'USD'
  const total_value = deal.value ?? 0
  const weighted_value = (total_value * (deal.probability || 50)) / 100
  const isOf = (row: StageRow, name: string) => row.stage === name && row.currency === currency
  const start = { stage, currency, deal_count: 0, total_value: 0, weighted_value: 0 }
  return (rows.some((row) => isOf(row, stage)) ? rows : [...rows, start]).map((row) => {
    const sign = Number(isOf(row, stage)) - Number(isOf(row, deal.stage))
    return {
      ...row,
      deal_count: row.deal_count + sign,
      total_value: row.total_value + sign * total_value,
      weighted_value: row.weighted_value + sign * weighted_value,
    }
  })
}
