import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Json } from '~/packages/db/database.types'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import type { ruleOf } from './mailRules'

export type WantedRule = ReturnType<typeof ruleOf>

const rules = () => backendClient.from('mail_action_rules')

/** The rules that work on mail which the person reads, in the order in which they run. */
export const mailRulesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['mail-rules', workspaceId],
    queryFn: ({ signal }) =>
      fetchAllRows(() =>
        rules().select().eq('workspace_id', workspaceId).order('created_at').order('id').abortSignal(signal),
      ),
  })

/** How many stored messages a rule would change, saved or not. */
export const rulePreviewQuery = (workspaceId: string, rule: WantedRule) => ({
  ...backendQuery(['mail-rule-preview', workspaceId, JSON.stringify(rule)], () =>
    backendClient.rpc('count_mail_for_rule', { p_rule: { ...rule, workspace_id: workspaceId } }),
  ),
  placeholderData: keepPreviousData<number>,
})

export async function saveMailRule(workspace_id: string, id: string, rule: WantedRule): Promise<void> {
  await rules()
    .upsert({ ...rule, id, workspace_id })
    .select('id')
    .single()
    .throwOnError()
}

/** Applies a rule to the mail that is there. Answers what stood there before, for Undo, also when it fails on the way. */
export async function applyMailRule(id: string): Promise<{ states: Json[]; isWhole: boolean }> {
  const states: Json[] = []
  for (;;) {
    // oxlint-disable-next-line no-await-in-loop -- each call goes on where the last one ended
    const { data, error } = await backendClient.rpc('apply_mail_rule', { p_id: id })
    if (error && states.length === 0) throw error
    const changed = Array.isArray(data) ? data : []
    states.push(...changed)
    if (error || changed.length < 1000) return { states, isWhole: !error }
  }
}
