import * as v from 'valibot'
import { providerFor } from '~/backend/functions/core/ai/provider'
import { changeCampaigns, type ChangeResult } from '~/backend/functions/marketing/ads/changeCampaign'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { askOptimizer, isAway } from './askOptimizer'
import { expectedChange, partsByWorth, splitBudget, type Earning } from './splitBudget'

type Row = Earning & { id: string; name: string; platform: string; objective: string; currency: string; kind: string }

const read = `
  select c.id, c.name, c.platform, c.objective, c.currency, c.budget_type as kind, c.budget_amount::float8 as budget,
    coalesce(sum(p.spend), 0)::float8 as spend, coalesce(sum(p.clicks), 0)::float8 as clicks,
    coalesce(sum(p.conversions), 0)::float8 as conversions
  from hub_ad_campaigns c
  left join hub_ad_performance p on p.campaign_id = c.id and p.date between current_date - 30 and current_date - 1
  where c.id = any ($1) and c.workspace_id = $2 group by c.id order by array_position($1::uuid[], c.id)`

const task = `You split a daily budget for ads over several campaigns. Answer only with JSON:
{"budgets": [{"campaign": its number, "amount": a number}], "reasoning": two short sentences for whoever decides, in the language "LANGUAGE"}.
The amounts add up to the total. Judge by what each brought for its money in the last 30 days; where there are too few results, change little.`

const answered = v.object({
  budgets: v.array(v.object({ campaign: v.number(), amount: v.pipe(v.number(), v.minValue(0)) })),
  reasoning: v.fallback(v.string(), ''),
})

type Wish = { workspaceId: string; campaignIds: string[]; totalBudget: number; language: string }

/** Proposes how much each campaign may cost a day. Without a provider what they brought for their money decides. */
export async function proposeBudgets(call: FunctionCall, { workspaceId, campaignIds, totalBudget, language }: Wish) {
  const campaigns = await call.asCaller((sql) => sql.query<Row>(read, [campaignIds, workspaceId]))
  if (campaigns.length < 2) throw new FunctionProblem(422, 'Choose several campaigns')
  if (campaigns.some(({ kind, budget }) => kind !== 'daily' || budget <= 0)) {
    throw new FunctionProblem(422, 'Choose campaigns that have a daily budget')
  }
  if (new Set(campaigns.map(({ currency }) => currency)).size > 1) {
    throw new FunctionProblem(422, 'Choose campaigns that pay in the same currency')
  }
  const [admin] = await call.asCaller((sql) =>
    sql.query(`select where $1 in (select my_workspaces('marketing', 'manage'))`, [workspaceId]),
  )
  let parts = partsByWorth(campaigns)
  let reasoning = ''
  const provider = providerFor(workspaceId, call.backend.database)
  if (provider) {
    const data = { total: totalBudget, campaigns: campaigns.map((one, number) => ({ ...one, number, id: undefined })) }
    const question = { workspaceId, task: task.replace('LANGUAGE', language), data }
    const answer = await askOptimizer(call, provider, question, answered)
    if (isAway(answer)) return answer
    const wanted = new Map(answer.budgets.map(({ campaign, amount }) => [campaign, amount]))
    parts = campaigns.map(({ budget }, at) => wanted.get(at) ?? budget)
    reasoning = answer.reasoning.trim()
  }
  // The same steps as the gate for money allows.
  const limit = admin ? 100 : 50
  const wish = { total: totalBudget, parts, limit, currency: campaigns[0]?.currency ?? 'USD' }
  const amounts = splitBudget(campaigns, wish)
  return {
    current_allocation: Object.fromEntries(campaigns.map(({ id, budget }) => [id, budget])),
    suggested_allocation: Object.fromEntries(campaigns.map(({ id }, at) => [id, amounts[at] ?? 0])),
    reasoning,
    expected_roi_change: expectedChange(campaigns, amounts),
    source: provider ? ('ai' as const) : ('figures' as const),
  }
}

type Allocation = { campaignId: string; currentBudget: number; suggestedBudget: number }

/** Gives campaigns the budgets of a plan, one after the other. The first that can't be changed ends it; those before keep theirs. */
export async function applyBudgets(call: FunctionCall, workspaceId: string, allocations: Allocation[]) {
  const ids = allocations.map(({ campaignId }) => campaignId)
  const now = await call.asCaller((sql) => sql.query<Row>(read, [ids, workspaceId]))
  const budgets = new Map(now.map(({ id, budget }) => [id, budget]))
  if (allocations.some(({ campaignId, currentBudget }) => budgets.get(campaignId) !== currentBudget)) {
    throw new FunctionProblem(409, 'These budgets have changed in the meantime. Split them again')
  }
  // What is lowered makes room below the daily cap for what is raised.
  const inOrder = allocations.toSorted(
    (one, next) => Number(one.suggestedBudget > one.currentBudget) - Number(next.suggestedBudget > next.currentBudget),
  )
  const results: ChangeResult[] = []
  for (const { campaignId, suggestedBudget: budget } of inOrder) {
    if (results.some(({ success }) => !success)) break
    // oxlint-disable-next-line no-await-in-loop -- each may need the room that the one before makes
    results.push(...(await changeCampaigns(call, [campaignId], { budget }, { isAutomatic: true })))
  }
  return { results }
}
