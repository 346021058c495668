import * as v from 'valibot'
import { isHeld } from '~/backend/server/automations/isHeld'
import { startRun } from '~/backend/server/automations/run'
import { job } from '~/backend/server/jobs/job'
import type { AutomationStep } from '~/packages/core/automations/workflowNode'

type Planned = { id: string; workspace_id: string; steps: AutomationStep[]; acts_for: string }

/** Starts an automation whose time has come, once also where the server was off for several of them, and plans the next. */
export default job(v.object({ automation_id: v.string() }), ({ automation_id }, { finish }) =>
  finish(async (sql) => {
    const [automation] = await sql.query<Planned>(
      `select id, workspace_id, steps, acts_for from flow_automations
       where id = $1 and is_active and trigger_type = 'SCHEDULING.SCHEDULED'`,
      [automation_id],
    )
    if (!automation) return
    const work = { name: 'start-scheduled-automation', payload: { automation_id }, key: automation_id }
    if (await isHeld(sql, automation.workspace_id, work)) return
    await startRun(sql, { automation })
    await sql.query('select internal.plan_automation(a, now()) from flow_automations a where id = $1', [automation_id])
  }),
)
