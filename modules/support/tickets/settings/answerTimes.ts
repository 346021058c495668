import { queryOptions } from '@tanstack/react-query'
import { priorityNames, type TicketPriority } from '~/shared/tickets/ticket'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'

export type Hours = { first_response_hours: number; resolution_hours: number }
export type AnswerTimes = Record<TicketPriority, Hours>

/** As the database counts where nothing else was set. */
const usual: AnswerTimes = {
  urgent: { first_response_hours: 2, resolution_hours: 24 },
  high: { first_response_hours: 8, resolution_hours: 72 },
  medium: { first_response_hours: 24, resolution_hours: 336 },
  low: { first_response_hours: 48, resolution_hours: 720 },
}
const rule_key = 'answer_times'

export const answerTimesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['support-answer-times', workspaceId],
    queryFn: async ({ signal }): Promise<AnswerTimes> => {
      const rule = backendClient
        .from('support_automation_rules')
        .select('config')
        .match({ workspace_id: workspaceId, rule_key })
      const { data } = await rule.abortSignal(signal).maybeSingle().throwOnError()
      const policies = jsonObject(jsonObject(data?.config).policies)
      const set = priorityNames.map((name) => [name, { ...usual[name], ...jsonObject(policies[name]) }])
      return Object.fromEntries(set)
    },
    enabled: workspaceId !== '',
  })

export async function saveAnswerTimes(workspace_id: string, policies: AnswerTimes): Promise<void> {
  const rule = { workspace_id, rule_key, name: 'Answer times', config: { policies } }
  const onConflict = 'workspace_id,rule_key'
  await backendClient.from('support_automation_rules').upsert(rule, { onConflict }).select('id').single().throwOnError()
}
