import { ruleActions, type AdAutomationRule, type RuleCondition } from '~/packages/core/marketing/adRules'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { adPlatformOf } from '~/modules/marketing/ads/ads'

/** All rules, each with what it did last. */
export const rulesQuery = (workspaceId: string) =>
  backendQuery(['ad-rules', workspaceId], () =>
    backendClient
      .from('hub_ad_automation_rules')
      .select(
        `*, account:hub_ad_platform_accounts(account_id, account_name, currency), runs:hub_ad_rule_runs(id, campaign_id, campaign_name, action_type, figures, old_amount, new_amount, outcome, problem, created_at)`,
      )
      .eq('workspace_id', workspaceId)
      .order('created_at')
      .order('created_at', { referencedTable: 'runs', ascending: false })
      .limit(5, { referencedTable: 'runs' }),
  )

export type ListedRule = AnswerOf<typeof rulesQuery>[number]
export type RuleRun = ListedRule['runs'][number]

/** The rule in a row of the database. */
export function ruleOf(row: ListedRule): AdAutomationRule {
  const { platform, trigger_conditions: conditions, condition_logic: logic, action_type: action } = row
  return {
    ...row,
    platform: platform ? adPlatformOf(platform) : null,
    trigger_conditions: Array.isArray(conditions) ? (conditions as RuleCondition[]) : null,
    condition_logic: logic === 'any' ? 'any' : 'all',
    action_type: ruleActions.find((one) => one === action) ?? 'notify',
    action_config: { label_text: jsonText(jsonObject(row.action_config).label_text) || undefined },
  }
}
