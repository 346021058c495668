import { toRuleTrigger, metricOf, usualBudgetStep, type AdAutomationRule } from '~/packages/core/marketing/adRules'
import type { Backend } from '~/backend/server/backend'
import { service as everything, type Sql } from '~/backend/server/database/database'
import type { Letter } from '~/packages/core/languages/letterIn'
import { callFor } from '~/backend/server/functions/callFor'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { AdAccountRow } from './adAccess'
import { alertAboutAds } from './alerts'
import { changeCampaigns } from './changeCampaign'

type Rule = AdAutomationRule & { id: string; workspace_id: string; enabled_by: string | null; cap: number }

/** What a rule found, and is about to do. */
type Run = {
  id: string
  campaign_id: string
  campaign_name: string
  new_amount: number | null
  figures: { currency: string; spend: number; conversions: number }
}

/** Another reading waits until this one has claimed its campaigns. */
const readRule = `
  select r.*, r.trigger_threshold::float8 as trigger_threshold, r.min_spend_threshold::float8 as min_spend_threshold,
    r.action_value::float8 as action_value, internal.ad_rule_cap(r.workspace_id, r.action_type)::float8 as cap
  from hub_ad_automation_rules r where id = $1 and is_active for update`

/**
 * Claims the campaigns that meet a rule, for the time that it then rests. Only whole days count. A campaign that runs and has no
 * result of yesterday is not judged, and one that is younger than the days a rule looks at has not done "less than" anything,
 * unless the rule asks for a least amount as well. Without a conversion the first one costs at least what was spent. What was refused
 * is tried again at the next reading, except for budgets: nobody knows whether those moved.
 */
const claim = `
  with spans as (
    select c.id, c.name, c.currency, c.budget_amount, sum(p.spend) as spend, sum(p.conversions) as conversions, sum(p.clicks) as clicks,
      sum(p.impressions) as impressions,
      exists (select from hub_ad_performance o where o.campaign_id = c.id and o.date <= current_date - $3::int) as is_old
    from hub_ad_campaigns c join hub_ad_performance p on p.campaign_id = c.id and p.date >= current_date - $3::int and p.date < current_date
    where c.account_id = $2 and not c.is_uncertain and c.status = case $4 when 'enable' then 'paused' else 'active' end
    group by c.id having $4 = 'enable' or max(p.date) = current_date - 1
  ), judged as (
    select *, jsonb_build_object('days', $3::int, 'currency', currency, 'spend', spend, 'conversions', conversions, 'clicks', clicks,
      'impressions', impressions, 'cpa', round(spend / nullif(conversions, 0), 2), 'ctr', round(100.0 * clicks / nullif(impressions, 0), 2)) as figures
    from spans where spend >= coalesce($5::numeric, 0)
  ), met as (
    select j.* from judged j, lateral (
      select bool_or(is_met) as one, bool_and(is_met) as every from (
        select coalesce(case when k.comparison = 'above'
            then coalesce((j.figures ->> k.metric)::numeric, case when k.metric = 'cpa' then j.spend end) > k.threshold
            else (j.figures ->> k.metric)::numeric < k.threshold and (j.is_old or $8) end, false) as is_met
        from jsonb_to_recordset($6::jsonb) k (metric text, threshold numeric, comparison text)) each_one) found
    where case when $7 = 'any' then one else every end
  )
  insert into hub_ad_rule_runs (rule_id, campaign_id, campaign_name, is_simulation, action_type, figures, old_amount, new_amount, outcome)
  select $1, m.id, m.name, $9, $4, m.figures, case when $10::numeric is not null then m.budget_amount end,
    round(m.budget_amount * (1 + $10::numeric / 100), coin_digits(m.currency)), case when $9 then 'simulated' else 'begun' end
  from met m
  where not exists (select from hub_ad_rule_runs o where o.rule_id = $1 and o.campaign_id = m.id and o.is_simulation = $9
      and (o.outcome <> 'refused' or o.new_amount is not null) and o.created_at > now() - make_interval(hours => $11::int))
    and not exists (select from hub_ad_pending_actions a where a.campaign_id = m.id and a.status in ('pending', 'running')
      and a.action_type = $12)
    and not ($4 = 'add_label' and exists (select from hub_ad_campaigns c where c.id = m.id and $13 = any (c.labels)))
  returning id, campaign_id, campaign_name, new_amount::float8 as new_amount, figures`

const end = 'update hub_ad_rule_runs set outcome = $2, problem = $3 where id = any ($1)'

const propose = `
  insert into hub_ad_pending_actions (campaign_id, created_by, action_type, old_amount, new_amount, label, run_id)
  select campaign_id, $2, $3, old_amount, new_amount, $4, id from hub_ad_rule_runs where id = any ($1)
  on conflict do nothing`

const isBudget = ({ action_type: action }: Rule) => action === 'increase_budget' || action === 'decrease_budget'
const labelOf = ({ action_config, name }: Rule) => action_config.label_text || name
/** The kind of change that waits for somebody. */
const waitingAs = (rule: Rule) => (isBudget(rule) ? 'budget' : rule.action_type)

function claimCampaigns(sql: Sql, rule: Rule, accountId: string): Promise<Run[]> {
  const { action_type: action, condition_logic: logic, min_spend_threshold: least } = rule
  const conditions = toRuleTrigger(rule).map(({ trigger_type, ...one }) => ({ ...one, metric: metricOf(trigger_type) }))
  if (conditions.length === 0) return Promise.resolve([])
  const asksForLeast =
    least !== null || (logic === 'all' && conditions.some(({ comparison }) => comparison === 'above'))
  const step = (rule.action_value ?? usualBudgetStep) * (action === 'decrease_budget' ? -1 : 1)
  return sql.query<Run>(claim, [
    rule.id,
    accountId,
    rule.trigger_lookback_days,
    action,
    least,
    JSON.stringify(conditions),
    logic,
    asksForLeast,
    rule.is_simulation,
    isBudget(rule) ? step : null,
    rule.cooldown_hours,
    waitingAs(rule),
    labelOf(rule),
  ])
}

/** Gives a campaign a label, here alone. */
export const addLabel = ({ asService }: Pick<FunctionCall, 'asService'>, campaignId: string, label: string) =>
  asService((sql) =>
    sql.query('update hub_ad_campaigns set labels = labels || $2::text where id = $1 and $2 <> all (labels)', [
      campaignId,
      label,
    ]),
  )

/** Does to one campaign what the rule says. Answers why not, if it could not. */
async function act(call: FunctionCall, rule: Rule, { campaign_id: id, new_amount: budget }: Run) {
  if (rule.action_type === 'add_label') {
    await addLabel(call, id, labelOf(rule))
    return null
  }
  const change = isBudget(rule)
    ? { budget: budget ?? 0 }
    : ({ status: rule.action_type === 'enable' ? 'active' : 'paused' } as const)
  const [result] = await changeCampaigns(call, [id], change, { rule: rule.name })
  return result?.success ? null : (result?.error ?? 'This campaign no longer exists')
}

/** Tells of all campaigns at once. */
async function tell(backend: Backend, { name, workspace_id, trigger_lookback_days: days }: Rule, runs: Run[]) {
  const write = ({ t, tag, money }: Letter) => {
    const span = new Intl.NumberFormat(tag, { style: 'unit', unit: 'day', unitDisplay: 'long' }).format(days)
    const lines = runs.map(({ campaign_name, figures: { currency, spend, conversions } }) =>
      t('marketing:alerts.ruleMet', '{{campaign}}: {{spent}} spent in {{span}}, conversions: {{conversions}}', {
        campaign: campaign_name,
        spent: money(spend, currency),
        span,
        conversions,
      }),
    )
    return { subject: name, text: lines.join('\n') }
  }
  const isTold = await alertAboutAds(backend, workspace_id, write, '/marketing/ads/rules')
  return isTold ? null : 'Nobody gets alerts. Switch them on in the settings of Ads'
}

const mayAct = `select where $1 in (select my_workspaces('marketing', 'contribute'))`

/** Why a rule may do nothing now, whatever it found. */
async function refusalOf(call: FunctionCall, rule: Rule): Promise<string | undefined> {
  // Without a person the backend itself would act.
  if (!call.userId) return 'The person who switched this rule on has left. Switch it on again'
  const [allowed] = await call.asCaller((sql) => sql.query(mayAct, [rule.workspace_id]))
  if (!allowed) return 'The person who switched this rule on may not change ads any more. Switch it on again'
  if (isBudget(rule) && (rule.action_value ?? usualBudgetStep) > rule.cap) {
    return `Limited to ${Math.round(rule.cap)}% by safety settings`
  }
  return undefined
}

async function runRule(backend: Backend, id: string, accountId: string) {
  const asService: FunctionCall['asService'] = (work) => backend.database.transaction(everything, work)
  const found = await asService(async (sql) => {
    const [rule] = await sql.query<Rule>(readRule, [id])
    return rule && { rule, runs: await claimCampaigns(sql, rule, accountId) }
  })
  if (!found || found.rule.is_simulation || found.runs.length === 0) return
  const { rule, runs } = found
  const call = callFor(rule.enabled_by, { asService, backend })
  const finish = (some: Run[], outcome: string, problem: string | null = null) =>
    asService((sql) => sql.query(end, [some.map((run) => run.id), outcome, problem]))
  const refusal = await refusalOf(call, rule)
  if (refusal) return finish(runs, 'refused', refusal)
  if (rule.action_type === 'notify') {
    const problem = await tell(backend, rule, runs)
    return finish(runs, problem ? 'refused' : 'done', problem)
  }
  if (rule.requires_confirmation) {
    const ids = runs.map((run) => run.id)
    const label = rule.action_type === 'add_label' ? labelOf(rule) : null
    await asService((sql) => sql.query(propose, [ids, rule.enabled_by, waitingAs(rule), label]))
    return finish(runs, 'waiting')
  }
  for (const run of runs) {
    // oxlint-disable-next-line no-await-in-loop -- a network sees one change of an account at a time
    const problem = await act(call, rule, run).catch((error: unknown) => {
      console.error('[ads] a rule could not act:', error)
      return 'Something went wrong here. Try again'
    })
    // oxlint-disable-next-line no-await-in-loop
    await finish([run], problem ? 'refused' : 'done', problem)
  }
}

const due = `
  select id from hub_ad_automation_rules where workspace_id = $1 and is_active and coalesce(platform = $2, true)
    and coalesce(account_id = $3, true) order by created_at`

/** Looks at all rules about an account, once its results are here. One that fails holds up none. */
export async function runAdRules(backend: Backend, { id, workspace_id, platform }: AdAccountRow): Promise<void> {
  const rules = await backend.database.transaction(everything, (sql) =>
    sql.query<{ id: string }>(due, [workspace_id, platform, id]),
  )
  for (const rule of rules) {
    // oxlint-disable-next-line no-await-in-loop -- a network sees one change of an account at a time
    await runRule(backend, rule.id, id).catch((error: unknown) => console.error('[ads] a rule failed:', error))
  }
}
