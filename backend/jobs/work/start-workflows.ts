import * as v from 'valibot'
import { catalogueOf } from '~/backend/server/automations/catalogue'
import { isHeld } from '~/backend/server/automations/isHeld'
import { endRun, startRun, stopAutomation, type Values } from '~/backend/server/automations/run'
import { job } from '~/backend/server/jobs/job'
import { mostRounds } from '~/packages/core/automations/runs'
import type { AutomationStep } from '~/packages/core/automations/workflowNode'

type Waiting = {
  id: string
  workspace_id: string
  steps: AutomationStep[]
  acts_for: string
  kind: string | null
  record: string | null
  facts: Values | null
  person: string | null
  is_witnessed: boolean
  automations: string[] | null
}

/** Starts the automations that wait for an event. One that has started itself again and again is stopped. */
export default job(v.object({ event_id: v.string() }), async ({ event_id }, { finish, backend }) => {
  const { triggers } = catalogueOf(backend.automations)
  await finish(async (sql) => {
    const [event] = await sql.query<{ workspace_id: string | null }>('select workspace_id from events where id = $1', [
      event_id,
    ])
    if (!event?.workspace_id) return
    if (await isHeld(sql, event.workspace_id, { name: 'start-workflows', payload: { event_id } })) return
    const waiting = await sql.query<Waiting>(
      `select a.id, a.workspace_id, a.steps, a.acts_for, e.payload ->> 'entity_type' as kind, e.payload ->> 'entity_id' as record,
         e.payload -> 'data' as facts, p.display_name as person, e.is_witnessed, e.automations
       from events e join flow_automations a on a.workspace_id = e.workspace_id and a.trigger_type = e.event_type and a.is_active
       left join profiles p on p.user_id = e.actor_id
       where e.id = $1 order by a.created_at`,
      [event_id],
    )
    for (const { kind, record, facts, person, is_witnessed, automations, ...automation } of waiting) {
      const trigger = triggers.get(automation.steps[0]?.action_type ?? '')
      // A page can say anything: what the database itself sees, it has to have seen.
      if (!trigger || trigger.guards || !(is_witnessed || trigger.facts)) continue
      const known = trigger.facts?.map(({ key }) => [key, facts?.[key]]) ?? []
      const runId = await startRun(sql, {
        automation,
        eventId: event_id,
        record: kind && record ? { kind, id: record } : undefined,
        given: { ...Object.fromEntries(known), 'person.name': person },
        automations: automations ?? [],
      })
      if ((automations ?? []).filter((id) => id === automation.id).length < mostRounds) continue
      await endRun(sql, runId, 'failed', 'started_itself')
      await stopAutomation(sql, automation.id, 'started_itself')
    }
  })
})
