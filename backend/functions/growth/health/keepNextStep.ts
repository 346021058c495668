import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'
import { nextStep, type NextStep } from './nextStep'

const signals = v.fallback(v.array(v.object({ kind: v.string(), count: v.number(), points: v.number() })), [])

/** A customer as they were last looked at. */
export type StateRow = { id: string; risk: number | null; key_signals: unknown }

/** Works out what to do next for a customer, and keeps it until somebody has decided. */
export async function keepNextStep(sql: Sql, { id, risk, key_signals }: StateRow): Promise<NextStep> {
  const step = nextStep(risk ?? 0, v.parse(signals, key_signals))
  const values = step.should_act ? [step.action, step.content_summary, step.signal ?? null] : [null, null, null]
  const keep = 'select internal.keep_next_step($1, $2, $3, $4) as is_open'
  const [kept] = await sql.query<{ is_open: boolean }>(keep, [id, ...values])
  return kept?.is_open ? step : { should_act: false, action: 'do_nothing', content_summary: '', reason: null }
}

/** Those who may leave, and those for whom a step waits that may no longer be needed. */
const concerned = `
  select s.id, s.churn_risk::float8 as risk, s.key_signals from hub_customer_states s
  where s.workspace_id = $1 and (s.churn_risk >= 0.4
    or exists (select from hub_intelligence_actions a where a.customer_state_id = s.id and a.status = 'pending'))
  order by s.churn_risk desc nulls last, s.id limit 500`

/** The same for all customers of a workspace, after they were looked at. */
export async function keepNextSteps(sql: Sql, workspaceId: string): Promise<void> {
  for (const state of await sql.query<StateRow>(concerned, [workspaceId])) await keepNextStep(sql, state)
}
