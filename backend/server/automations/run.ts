import { randomUUID } from 'node:crypto'
import type { Sql } from '~/backend/server/database/database'
import type { AutomationStep } from '~/packages/core/automations/workflowNode'
import type { StepResult } from '~/packages/core/automations/runs'

export type Values = Record<string, unknown>

/** An automation at work. */
export type Run = {
  id: string
  workspace_id: string
  automation_id: string | null
  name: string
  status: string
  entity_type: string | null
  entity_id: string | null
  steps: AutomationStep[]
  results: StepResult[]
  acts_for: string
  automations: string[]
  /** What the trigger handed over, and what steps have worked out, by their place. */
  given: Values
  made: Values
}

export async function readRun(sql: Sql, id: string): Promise<Run | undefined> {
  const [run] = await sql.query<Run>(
    `select r.id, r.workspace_id, r.automation_id, coalesce(a.name, '') as name, r.status, r.entity_type, r.entity_id, r.steps, r.results,
       v.acts_for, v.automations, v.given, v.made
     from flow_automation_runs r join flow_run_values v on v.run_id = r.id left join flow_automations a on a.id = r.automation_id
     where r.id = $1`,
    [id],
  )
  return run
}

type Start = {
  automation: { id: string; workspace_id: string; steps: AutomationStep[]; acts_for: string }
  /** What it begins with. */
  eventId?: string
  record?: { kind: string; id: string }
  given?: Values
  /** The automations that led to it. */
  automations?: string[]
}

/** Has an automation done by the job `run-automation`, with the steps that it has now. Answers the id of the run. */
export async function startRun(
  sql: Sql,
  { automation, eventId, record, given = {}, automations = [] }: Start,
): Promise<string> {
  const { id, workspace_id, steps, acts_for } = automation
  const runId = randomUUID()
  await sql.query(
    `insert into flow_automation_runs (id, workspace_id, automation_id, entity_type, entity_id, steps, created_at)
     values ($1, $2, $3, $4, $5, $6, coalesce((select created_at from events where id = $7), now()))`,
    [runId, workspace_id, id, record?.kind ?? null, record?.id ?? null, JSON.stringify(steps), eventId ?? null],
  )
  await sql.query(
    'insert into flow_run_values (run_id, workspace_id, acts_for, automations, given) values ($1, $2, $3, $4, $5)',
    [runId, workspace_id, acts_for, [...automations, id], JSON.stringify(given)],
  )
  return runId
}

/** Ends a run. What it worked with is not needed any more. */
export async function endRun(sql: Sql, runId: string, status: string, reason?: string): Promise<void> {
  await sql.query(
    `with ended as (delete from flow_run_values where run_id = $1)
     update flow_automation_runs set status = $2, reason = $3, finished_at = now() where id = $1`,
    [runId, status, reason ?? null],
  )
}

/** Switches an automation off that must not go on, and tells those who made it; administrators where they have left. */
export async function stopAutomation(sql: Sql, id: string, reason: string): Promise<void> {
  await sql.query(
    `with stopped as (
       update flow_automations set is_active = false, stopped_reason = $2 where id = $1 and is_active
       returning id, workspace_id, name, created_by, acts_for
     ), people as (
       select m.*, m.user_id in (s.created_by, s.acts_for) as is_maker from memberships m join stopped s using (workspace_id) where is_live(m)
     )
     insert into notifications (user_id, workspace_id, type, priority, title, message, link)
     select p.user_id, s.workspace_id, 'automation_stopped', 'high', format('“%s” was stopped', s.name),
       'Open it to see why', '/essentials/flow/automations/' || s.id
     from stopped s join people p using (workspace_id)
     where p.is_maker or (p.role in ('owner', 'admin') and not exists (select from people where is_maker))`,
    [id, reason],
  )
}
