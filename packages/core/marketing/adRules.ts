import type { AdPlatform } from './adPlatforms'

/** The figures of a campaign that a rule can look at. */
export const adMetrics = ['spend', 'conversions', 'cpa', 'clicks', 'impressions', 'ctr'] as const
export type AdMetric = (typeof adMetrics)[number]

export type RuleCondition = {
  id: string
  /** A figure with its direction: "spend_above". */
  trigger_type: string
  threshold: number
  comparison: 'above' | 'below'
}

export const ruleActions = ['pause', 'enable', 'increase_budget', 'decrease_budget', 'notify', 'add_label'] as const
export type RuleAction = (typeof ruleActions)[number]

/** By so many per cent a budget changes where a rule names none. */
export const usualBudgetStep = 20

/** How far a rule may raise and lower a budget where the workspace has not decided. */
export const usualRuleCaps = { increase: 25, decrease: 50 }

/** Results of so many days are read from the networks. */
export const longestLookback = 90

export const metricOf = (trigger: string): AdMetric | undefined =>
  adMetrics.find((metric) => trigger === `${metric}_above` || trigger === `${metric}_below`)

export const comparisonOf = (trigger: string): RuleCondition['comparison'] =>
  trigger.endsWith('_below') ? 'below' : 'above'

/** A rule as it is stored. */
export type AdAutomationRule = {
  name: string
  description: string | null
  /** Null stands for every network, and for every account. */
  platform: AdPlatform | null
  account_id: string | null
  scope: string
  trigger_type: string
  trigger_threshold: number | null
  trigger_lookback_days: number
  trigger_conditions: RuleCondition[] | null
  condition_logic: 'all' | 'any'
  min_spend_threshold: number | null
  action_type: RuleAction
  action_value: number | null
  action_config: { label_text?: string }
  cooldown_hours: number
  requires_confirmation: boolean
  is_simulation: boolean
}

type Triggered = Pick<AdAutomationRule, 'trigger_conditions' | 'trigger_threshold'> & { trigger_type: string | null }

/** The conditions of a rule, whether it has a list of them or one trigger. Every trigger is a threshold of a figure. */
export function toRuleTrigger({ trigger_conditions: conditions, trigger_type: type, trigger_threshold }: Triggered) {
  if (conditions && conditions.length > 0) return conditions
  if (!type) return []
  const one: RuleCondition = {
    id: crypto.randomUUID(),
    trigger_type: type,
    threshold: trigger_threshold ?? 0,
    comparison: comparisonOf(type),
  }
  return [one]
}
