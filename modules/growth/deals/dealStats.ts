import {
  canonicalDealStage,
  isOpenDealStage,
  pipelineStages,
  type StageMappings,
} from '~/modules/growth/services/dealStages'
import type { Database } from '~/packages/db/database.types'

/** What the deals of one stored stage and one currency come to. */
export type StageRow = Database['public']['Functions']['get_hub_deal_stage_stats']['Returns'][number]

/** Amounts by their currencies, which are never added to each other. */
export type Sums = Record<string, number>

export type DealStageStats = {
  totalDeals: number
  openDeals: number
  pipelineValue: Sums
  weightedValue: Sums
  wonValue: Sums
  byStage: Record<string, { count: number; value: Sums }>
}

const add = (sums: Sums, currency: string, amount: number) => {
  sums[currency] = (sums[currency] ?? 0) + (Number(amount) || 0)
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
    add(ofStage.value, currency, total_value)
    stats.totalDeals += deal_count
    if (isOpenDealStage(stored, mappings)) {
      stats.openDeals += deal_count
      add(stats.pipelineValue, currency, total_value)
      add(stats.weightedValue, currency, weighted_value)
    } else if (stage === 'won') {
      add(stats.wonValue, currency, total_value)
    }
  }
  return stats
}
