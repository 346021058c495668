import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { changeCampaign, changeCampaigns, type ChangeResult } from './ads/changeCampaign'
import { addLabel } from './ads/rules'

const uuid = v.pipe(v.string(), v.uuid())
const campaignIds = v.pipe(v.array(uuid), v.maxLength(200))
const order = v.variant('action', [
  v.object({ action: v.picklist(['pause', 'enable']), campaign_ids: campaignIds }),
  v.object({
    action: v.literal('change_budget'),
    campaign_ids: campaignIds,
    percent: v.optional(v.number()),
    amount: v.optional(v.number()),
  }),
  v.object({ action: v.literal('confirm_action'), actionId: uuid }),
  v.object({ action: v.literal('dismiss_action'), actionId: uuid }),
  v.object({ action: v.picklist(['stop_all', 'lift_stop']), workspace_id: uuid }),
])

type Taken = {
  campaign_id: string
  new_amount: string | null
  state: 'taken' | 'moved' | 'yours'
  action_type: string
  label: string | null
}

const leave = `
  with ended as (update hub_ad_pending_actions set status = $2, problem = $3 where id = $1 and status = 'running' returning run_id)
  update hub_ad_rule_runs set outcome = 'done' where $2 = 'done' and id in (select run_id from ended)`

/** Does what waited, some of it in the name of a rule. */
async function carryOut(
  call: FunctionCall,
  actionId: string,
  { campaign_id: id, action_type: action, new_amount: budget }: Taken,
) {
  const asked = 'select from hub_ad_pending_actions where id = $1 and run_id is not null'
  const isAutomatic = (await call.asService((sql) => sql.query(asked, [actionId]))).length > 0
  if (action === 'budget') return changeCampaign(call, id, { budget: Number(budget) }, { isAutomatic })
  return changeCampaign(call, id, { status: action === 'enable' ? 'active' : 'paused' }, { isAutomatic })
}

/** Carries out a waiting change, once, whoever else confirms it at the same time. */
async function confirm(call: FunctionCall, id: string) {
  const [taken] = await call.asCaller((sql) => sql.query<Taken>('select * from take_ad_action($1)', [id]))
  if (taken?.state !== 'yours') return { state: taken?.state ?? 'taken' }
  const giveBack = (problem: string) => call.asService((sql) => sql.query(leave, [id, 'pending', problem]))
  if (taken.label) {
    await addLabel(call, taken.campaign_id, taken.label)
    await call.asService((sql) => sql.query(leave, [id, 'done', null]))
    return { state: 'done' as const }
  }
  let result: ChangeResult
  try {
    result = await carryOut(call, id, taken)
  } catch (error) {
    await giveBack(error instanceof Error ? error.message : String(error))
    throw error
  }
  if (result.success) await call.asService((sql) => sql.query(leave, [id, 'done', null]))
  else await giveBack(result.error ?? '')
  return { state: 'done' as const, result }
}

/** Ends everything that costs money: first nothing starts any more, then what runs is paused at its network. */
async function stopAll(call: FunctionCall, workspaceId: string): Promise<ChangeResult[]> {
  await call.asCaller((sql) => sql.query('select set_ad_stop($1, true)', [workspaceId]))
  const running = await call.asCaller((sql) =>
    sql.query<{ id: string }>(
      `select id from hub_ad_campaigns where workspace_id = $1 and external_campaign_id is not null
         and (status = 'active' or is_uncertain or pending_status = 'active')`,
      [workspaceId],
    ),
  )
  return changeCampaigns(
    call,
    running.map(({ id }) => id),
    { status: 'paused' },
  )
}

/** What is done with several campaigns at once, and with budget changes that wait. Who acts is the signed-in person. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const sent = await readBody(call.request, order)
  if ('workspace_id' in sent) {
    if (sent.action === 'stop_all') return { results: await stopAll(call, sent.workspace_id) }
    await call.asCaller((sql) => sql.query('select set_ad_stop($1, false)', [sent.workspace_id]))
    return { results: [] }
  }
  if (sent.action === 'confirm_action') return confirm(call, sent.actionId)
  if (sent.action === 'dismiss_action') {
    await call.asCaller((sql) => sql.query('select dismiss_ad_action($1)', [sent.actionId]))
    return { state: 'dismissed' as const }
  }
  const { campaign_ids } = sent
  if (sent.action === 'change_budget') {
    const [made] = await call.asCaller((sql) =>
      sql.query<{ created: number }>('select propose_ad_budgets($1, $2, $3) as created', [
        campaign_ids,
        sent.percent ?? null,
        sent.amount ?? null,
      ]),
    )
    return { created: made?.created ?? 0 }
  }
  return {
    results: await changeCampaigns(call, campaign_ids, { status: sent.action === 'pause' ? 'paused' : 'active' }),
  }
})
