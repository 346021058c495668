import { providerFor } from '~/backend/functions/core/ai/provider'
import { service, type Sql } from '~/backend/server/database/database'
import type { Backend } from '~/backend/server/backend'
import { guardAction } from '~/packages/core/automations/catalogueItems'
import { comparedValue, isMet } from '~/packages/core/automations/conditions'
import { fillIn } from '~/packages/core/automations/placeholders'
import { mostSteps, type StepResult } from '~/packages/core/automations/runs'
import {
  assignmentPool,
  nodesOf,
  type Lane,
  type NodeConfig,
  type WorkflowNode,
} from '~/packages/core/automations/workflowNode'
import { writeValue } from '~/packages/core/automations/writeValue'
import { letterIn, type Letter } from '~/packages/core/languages/letterIn'
import { actFor } from './actFor'
import { chooseBranch, planActions } from './askAI'
import { AutomationProblem, type ActionCall, type ActionOutcome } from './automationApp'
import { catalogueOf, fieldsOf } from './catalogue'
import { failureOf } from './failureOf'
import { isHeld } from './isHeld'
import { endRun, readRun, stopAutomation, type Run, type Values } from './run'
import { sayValue } from './sayValue'

/** Ends a run that cannot go on; its step has been written down. */
class RunFailed extends Error {}
/** Leaves a run where it is, until the pause of the automations has ended, or somebody has answered what it asks. */
class RunHeld extends Error {}
/** Nobody has said yes to what a step asks: nothing below it is done. */
class RunRefused extends Error {}

/** Answers false where somebody was asked and did not agree. */
async function unlessRefused<T>(work: Promise<T>): Promise<T | false> {
  try {
    return await work
  } catch (error) {
    if (error instanceof RunRefused) return false
    throw error
  }
}

/**
 * Does the steps of a run that are still to be done. Each stands together with its result, so that after a crash the next
 * try goes on where this one ended.
 */
export async function runAutomation(runId: string, backend: Backend): Promise<void> {
  const { database } = backend
  const asService = <T>(work: (sql: Sql) => Promise<T>) => database.transaction(service, work)
  const run = await asService((sql) => readRun(sql, runId))
  if (!run) return
  const work = { name: 'run-automation', payload: { run_id: runId }, key: runId }
  if (run.status === 'pending') {
    if (await asService((sql) => isHeld(sql, run.workspace_id, work))) return
    if (!(await begin(run, backend))) return
  } else if (!(await asService((sql) => isStillOn(sql, run)))) {
    // It waited for an answer, or for the end of a pause, and nobody wants it any more.
    await asService((sql) => endRun(sql, runId, 'failed', 'switched_off'))
    return
  }

  const { actions, triggers } = catalogueOf(backend.automations)
  const trigger = triggers.get(nodesOf(run.steps)[0]?.category ?? '')
  const fields = trigger ? fieldsOf(trigger) : []
  const writer = await asService((sql) => readWriter(sql, run))
  const provider = (step: string) => providerFor(run.workspace_id, database, undefined, { step })
  const results = new Map(run.results.map((result) => [result.place, result]))

  /** Counts before a step, so that steps side by side stay within the limit, too. */
  let count = run.results.length
  function take(): void {
    count += 1
    if (count > mostSteps) throw new AutomationProblem('too_many_steps')
  }

  async function note(sql: Sql, result: StepResult): Promise<void> {
    await sql.query('update flow_automation_runs set results = results || $2::jsonb where id = $1', [
      run!.id,
      JSON.stringify([result]),
    ])
  }

  /** What a step comes to, worked out once. */
  async function decide<T>(place: string, work: () => Promise<T>): Promise<T> {
    if (place in run!.made) return run!.made[place] as T
    const made = await work()
    await asService((sql) =>
      sql.query('update flow_run_values set made = made || $2::jsonb where run_id = $1', [
        run!.id,
        JSON.stringify({ [place]: made }),
      ]),
    )
    return made
  }

  /** Writes down a step that only chooses what comes next. */
  async function pass(place: string, node: WorkflowNode, status: StepResult['status'] = 'completed'): Promise<void> {
    if (results.has(place)) return
    take()
    await asService((sql) => note(sql, { place, step: node.id, status }))
  }

  async function act(place: string, node: WorkflowNode, config: NodeConfig, values: Values): Promise<void> {
    if (results.has(place)) return
    take()
    const action = actions.get(node.category)
    if (!action) throw new AutomationProblem('unknown_action')
    const { workspace_id: workspaceId, acts_for: personId, automations } = run!
    const pool = await asService((sql) =>
      sql.query<ActionCall['pool'][number]>(
        `select rule, array(select id::text from internal.people_of_rules($1, jsonb_build_array(rule)) id order by id) as people
         from jsonb_array_elements($2::jsonb) rule`,
        [workspaceId, JSON.stringify(assignmentPool({ config }))],
      ),
    )
    const setting = (name: string) => config[name] ?? config.params?.[name]
    const say = (key: string) => sayValue(fields.find((field) => field.key === key) ?? {}, values[key], writer)
    const call = {
      workspaceId,
      personId,
      automation: run!.name,
      text: (name: string) => fillIn(writeValue(setting(name)), say).trim(),
      number: (name: string) => {
        const value = setting(name)
        return value === undefined || value === null || value === '' ? undefined : Number(value)
      },
      pool,
      values,
      record: run!.entity_type && run!.entity_id ? { kind: run!.entity_type, id: run!.entity_id } : undefined,
      recordKind: trigger?.record,
      address: backend.address,
    } satisfies Omit<ActionCall, 'sql'>
    await actFor<ActionOutcome | undefined, void>(database, {
      personId,
      automations,
      work: (sql) => action.run({ ...call, sql }),
      async afterwards(sql, outcome) {
        await outcome?.afterwards?.(sql)
        const action = node.type === 'ai_agent' ? node.category : undefined
        await note(sql, { place, step: node.id, status: 'completed', action, record: outcome?.record })
      },
    })
  }

  /** What stands below a step that asks for an approval waits for a yes. */
  async function waitForYes(place: string, node: WorkflowNode): Promise<void> {
    if (node.category !== guardAction) return
    const [answer] = await asService((sql) =>
      sql.query<{ is_open: boolean; is_agreed: boolean }>(
        `select a.status in ('pending', 'under_review') and not is_expired(a) as is_open, a.status = 'approved' as is_agreed
         from flow_automation_runs r, jsonb_array_elements(r.results) result, workflow_approvals a
         where r.id = $1 and result ->> 'place' = $2 and a.id = (result #>> '{record,id}')::uuid`,
        [run!.id, place],
      ),
    )
    if (answer?.is_open) throw new RunHeld()
    if (answer?.is_agreed) return
    await pass(`${place}.answer`, node, 'skipped')
    throw new RunRefused()
  }

  /** `isFollowed`: something stands below the branches, too. */
  async function walkAll(lanes: Lane[] | undefined, place: string, values: Values, isFollowed: boolean): Promise<void> {
    const walks = (lanes ?? []).map((lane, index) => walk(lane, `${place}.${index}`, values, isFollowed))
    // Others go on to their end where one fails, also those that wait.
    const ended = await Promise.allSettled(walks)
    const errors = ended.filter((one) => one.status === 'rejected').map(({ reason }) => reason)
    if (errors.length === 0) return
    throw (
      errors.find((error) => error instanceof RunHeld) ??
      errors.find((error) => !(error instanceof RunRefused)) ??
      errors[0]
    )
  }

  /** Answers whether the steps below go on. */
  async function follow(place: string, node: WorkflowNode, values: Values, isFollowed: boolean): Promise<boolean> {
    const { type, config } = node
    if (type === 'action') await act(place, node, config, values)
    else if (type === 'parallel') {
      await pass(place, node)
      await walkAll(config.lanes, place, values, isFollowed)
    } else if (type === 'condition') {
      const conditions = config.conditions ?? []
      const isTrue = (condition: (typeof conditions)[number]) =>
        isMet(condition, comparedValue(values, condition.field, condition.value))
      const isFitting = config.match === 'any' ? conditions.some(isTrue) : conditions.every(isTrue)
      await pass(place, node, isFitting || config.branch_mode ? 'completed' : 'skipped')
      if (!config.branch_mode) return isFitting
      const lanes = isFitting ? config.true_lanes : config.false_lanes
      await walkAll(lanes, `${place}.${isFitting ? 'yes' : 'no'}`, values, isFollowed)
    } else if (type === 'switch' || type === 'ai_decision') {
      const cases = config.cases ?? []
      const value = values[config.field ?? '']
      const chosen =
        type === 'switch'
          ? cases.find((one) =>
              isMet(
                { operator: Array.isArray(value) ? 'contains' : 'equals', value: one.value },
                comparedValue(values, config.field, one.value),
              ),
            )?.id
          : await decide(place, () => chooseBranch(config, values, provider(type)))
      await pass(place, node)
      const branch = cases.find(({ id }) => id === chosen)
      await walkAll(branch?.lanes ?? config.default_lanes, `${place}.${branch?.id ?? 'else'}`, values, isFollowed)
    } else if (type === 'loop') {
      const items = values[config.list ?? '']
      await pass(place, node)
      for (const [round, item] of (Array.isArray(items) ? items : []).entries()) {
        // A no is about this one alone.
        await unlessRefused(
          walkAll(config.loop_lanes, `${place}.${round}`, { ...values, ...valuesOfItem(item) }, false),
        )
      }
    } else if (type === 'ai_agent') {
      const plan = await decide(place, () => planActions(config, values, actions, provider(type)))
      for (const [index, { action, settings }] of plan.entries()) {
        const step = { ...node, category: action }
        await act(`${place}.${index}`, step, settings, {})
        if (isFollowed || index < plan.length - 1) await waitForYes(`${place}.${index}`, step)
      }
      await pass(place, node)
    }
    return true
  }

  async function walk(lane: Lane, place: string, values: Values, isFollowed = false): Promise<boolean> {
    for (const [index, node] of lane.entries()) {
      const at = place ? `${place}.${index}` : String(index)
      const before = results.get(at)
      if (!before && (await asService((sql) => isHeld(sql, run!.workspace_id, work)))) throw new RunHeld()
      if (before?.status === 'failed') throw new RunFailed(before.reason)
      try {
        const hasMore = isFollowed || index < lane.length - 1
        if (!(await follow(at, node, values, hasMore))) return false
        if (hasMore) await waitForYes(at, node)
      } catch (error) {
        if (error instanceof RunFailed || error instanceof RunHeld || error instanceof RunRefused) throw error
        const reason = failureOf(error)
        await asService((sql) => note(sql, { place: at, step: node.id, status: 'failed', reason }))
        throw new RunFailed(reason)
      }
    }
    return true
  }

  try {
    const isWhole = await unlessRefused(walk(nodesOf(run.steps).slice(1), '', run.given))
    await asService(async (sql) => {
      const [did] = await sql.query(
        `select from flow_automation_runs, jsonb_array_elements(results) result
         where id = $1 and result ->> 'status' = 'completed'`,
        [run.id],
      )
      await endRun(sql, run.id, isWhole || did ? 'completed' : 'skipped')
    })
  } catch (error) {
    if (error instanceof RunHeld) return
    if (!(error instanceof RunFailed)) throw error
    await asService(async (sql) => {
      await endRun(sql, run.id, 'failed', error.message)
      if (error.message === 'no_right' && run.automation_id) await stopAutomation(sql, run.automation_id, 'no_right')
    })
  }
}

const valuesOfItem = (item: unknown): Values =>
  typeof item === 'object' && item !== null
    ? {
        item: writeValue(item),
        ...Object.fromEntries(Object.entries(item).map(([key, value]) => [`item.${key}`, value])),
      }
    : { item }

/** Whether the automation of a run is still there and on. */
async function isStillOn(sql: Sql, { automations }: Run): Promise<boolean> {
  const own = automations.at(-1)
  return !own || (await sql.query('select from flow_automations where id = $1 and is_active', [own])).length > 0
}

/** How sums and days are written in texts: as whoever made these writes. */
async function readWriter(sql: Sql, { acts_for, workspace_id }: Run): Promise<Letter> {
  const [person] = await sql.query<{ language: string | null; home: string | null }>(
    'select (select locale from profiles where user_id = $1) as language, internal.country_of($2) as home',
    [acts_for, workspace_id],
  )
  return letterIn(person?.language, person?.home)
}

/** Reads what the trigger hands over, as far as the person whose rights count may see it. False: nothing is to be done. */
async function begin(run: Run, { database, automations }: Backend): Promise<boolean> {
  const { triggers } = catalogueOf(automations)
  const trigger = triggers.get(nodesOf(run.steps)[0]?.category ?? '')
  const { workspace_id, acts_for: personId, entity_id, automation_id } = run
  return actFor(database, {
    personId,
    automations: run.automations,
    async work(sql) {
      const [place] = await sql.query(`select from my_workspaces('projects', 'contribute') id where id = $1`, [
        workspace_id,
      ])
      if (!place) return 'no_right'
      const today = await sql.query<{ day: string }>('select my_today()::text as day')
      const given: Values = { ...run.given, today: today[0]?.day }
      if (!trigger?.record) return given
      const [record] = await sql.query<Values>(trigger.record.read, [entity_id])
      if (!record) return undefined
      for (const [key, value] of Object.entries(record)) given[`${trigger.record.kind}.${key}`] = value
      return given
    },
    async afterwards(sql, given) {
      const [isOn] = await sql.query('select from flow_automations where id = $1 and is_active', [automation_id])
      // Of several changes in a row the last one counts: the record has been read as that left it.
      const [later] = await sql.query(
        `select from flow_automation_runs r join events e on e.workspace_id = r.workspace_id and e.created_at > r.created_at
           and e.event_type = upper($2) and e.is_witnessed and e.payload ->> 'entity_id' = r.entity_id
         where r.id = $1 limit 1`,
        [run.id, trigger?.record ? run.steps[0]?.action_type : null],
      )
      if (!isOn || given === undefined || later) {
        // Switched off before its turn came. Or the record is closed to the person, or gone: for them nothing has happened.
        await sql.query('delete from flow_automation_runs where id = $1', [run.id])
        return false
      }
      if (typeof given === 'string') {
        await endRun(sql, run.id, 'failed', 'left')
        if (automation_id) await stopAutomation(sql, automation_id, 'left')
        return false
      }
      run.given = given
      await sql.query('update flow_run_values set given = $2 where run_id = $1', [run.id, JSON.stringify(given)])
      await sql.query(`update flow_automation_runs set status = 'running' where id = $1`, [run.id])
      return true
    },
  })
}
