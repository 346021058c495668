import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'

/** What the backend does after mail, and whether it does so where nobody has decided. */
export const mailRules = {
  reopen_on_customer_reply: true,
  pending_on_team_reply: false,
  auto_close_resolved: true,
}
export type MailRule = keyof typeof mailRules
export const mailRuleNames = Object.keys(mailRules) as MailRule[]

export const mailRulesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['support-automation-rule', workspaceId, 'mail'],
    queryFn: async ({ signal }) => {
      const rules = backendClient
        .from('support_automation_rules')
        .select('rule_key, is_enabled, config')
        .eq('workspace_id', workspaceId)
        .in('rule_key', mailRuleNames)
      const { data } = await rules.abortSignal(signal).throwOnError()
      const stored = (name: MailRule) => data.find(({ rule_key }) => rule_key === name)
      const { delay_hours } = jsonObject(stored('auto_close_resolved')?.config ?? null)
      return {
        enabled: Object.fromEntries(
          mailRuleNames.map((name) => [name, stored(name)?.is_enabled ?? mailRules[name]]),
        ) as Record<MailRule, boolean>,
        delayHours: typeof delay_hours === 'number' ? delay_hours : 24,
      }
    },
    enabled: workspaceId !== '',
  })

type Change = { ruleId: MailRule; enabled?: boolean; delayHours?: number }

/** Changes only what is named: the hours of a rule stay when it is switched. */
export async function changeMailRule(workspace_id: string, { ruleId, enabled, delayHours }: Change): Promise<void> {
  const row = {
    workspace_id,
    rule_key: ruleId,
    ...(enabled !== undefined && { is_enabled: enabled }),
    ...(delayHours !== undefined && { config: { delay_hours: delayHours } }),
  }
  const onConflict = 'workspace_id,rule_key'
  await backendClient.from('support_automation_rules').upsert(row, { onConflict }).select('id').single().throwOnError()
}
