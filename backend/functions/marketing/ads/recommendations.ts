/*
 * Carries out what somebody decides on a stored suggestion of an ad network, and refreshes the
 * stored suggestions from that network. A decision is read as the caller and written as the
 * service, and the row's status steers what may happen: open goes to applying and then applied, or
 * back to open on failure, while open and dismissed swap directly. A refresh rewrites or deletes
 * open rows alone, so what somebody has decided on stays as it was.
 */
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { accessTo, accountColumns, adNetworks, type AdAccountRow } from './adAccess'
import type { NetworkRecommendation } from './adNetwork'
import { changeCampaign } from './changeCampaign'
import { note } from './keywordActions'

export const recommendationActions = [
  'apply_recommendation',
  'dismiss_recommendation',
  'restore_dismissed',
  'revert_recommendation',
] as const

type Sent = {
  workspace_id: string
  action: (typeof recommendationActions)[number]
  recommendation_id: string
  dismiss_reason?: string
}

type Row = {
  id: string
  recommendation_type: string
  status: string
  campaign_id: string | null
  campaign_name: string | null
  external_recommendation_id: string | null
  content: NetworkRecommendation['content']
  /**
   * The budget from before the suggestion was applied. It is null where there is nothing to give
   * back.
   */
  former: { budget?: number } | null
  can_revert: boolean | null
  is_late: boolean
  budget_amount: number | null
  account: AdAccountRow | null
}

/**
 * The left joins keep the row when its account or campaign is gone, so that a missing account can
 * be told apart from a missing recommendation. Budgets are cast to float8 because revert compares
 * them with a number by strict equality. A row without an expiry is never late.
 */
const read = `
  select r.id, r.recommendation_type, r.status, r.campaign_id, r.external_recommendation_id, r.content, r.former, r.can_revert,
    coalesce(r.revert_expires_at < now(), false) as is_late, c.budget_amount::float8 as budget_amount, c.name as campaign_name,
    case when a.id is not null then (select to_jsonb(one) from (select ${accountColumns}) one) end as account
  from hub_ad_recommendations r left join hub_ad_platform_accounts a on a.id = r.account_id left join hub_ad_campaigns c on c.id = r.campaign_id
  where r.id = $1 and r.workspace_id = $2`

/** Once, whoever else applies it at the same time. What was cut short can be tried again after two minutes. */
const take = `
  update hub_ad_recommendations set status = 'applying' where id = $1
    and (status = 'open' or status = 'applying' and updated_at < now() - interval '2 minutes') returning id`

/**
 * With null as $2 the row becomes applied but not revertible, and gets no expiry. With a former
 * budget it can be reverted for seven days.
 */
const keepApplied = `
  update hub_ad_recommendations set status = 'applied', former = $2, can_revert = $2::jsonb is not null,
    revert_expires_at = case when $2::jsonb is not null then now() + interval '7 days' end where id = $1`

/**
 * The reason is written each time, so passing null also clears an earlier one.
 */
const keepStatus = 'update hub_ad_recommendations set status = $2, dismiss_reason = $3 where id = $1'

/** Changes a budget as everywhere else: by the gate for money, then at the network. */
async function changeBudget(call: FunctionCall, campaign: string, budget: number, isAutomatic = false) {
  // A refusal comes back as a result, not as an error. Throwing it here lets apply reopen the row,
  // and stops revert before it changes the status.
  const result = await changeCampaign(call, campaign, { budget }, { isAutomatic })
  if (!result.success) throw new FunctionProblem(422, result.error ?? 'Something went wrong here. Try again')
}

/** What was added shows in the log of who did what, as if somebody had added it by hand. */
async function tellApplied(
  call: FunctionCall,
  { campaign_id: id, campaign_name: name, content }: Row,
  account: AdAccountRow,
) {
  // An ad is named by its first headline, anything else by its keyword. Suggestions with neither
  // leave no entry in the log.
  const word = content.ad?.headlines[0] ?? content.keyword
  if (!id || !name || !word) return
  const row = { id, name, workspace_id: account.workspace_id, platform: account.platform }
  await note({ call, row }, content.ad ? 'creative_added' : 'keywords_added', [{ text: word }])
}

async function apply(call: FunctionCall, row: Row, account: AdAccountRow) {
  const { id, campaign_id: campaign, content, budget_amount: before, external_recommendation_id: external } = row
  // Nobody shows words to the public that they have not read.
  if (row.recommendation_type === 'RESPONSIVE_SEARCH_AD' && !content.ad) {
    throw new FunctionProblem(409, 'Fetch the recommendations again to read this ad first')
  }
  const change = (sql: string, values: unknown[]) => call.asService((service) => service.query(sql, values))
  // No id comes back when the row is neither open nor stuck in applying for over two minutes. This
  // stands before the try, so that the loser of a race does not reopen what the winner is
  // applying.
  if ((await change(take, [id])).length === 0) throw new FunctionProblem(409, 'Somebody has decided on this already')
  try {
    // A suggested budget goes through our own change of campaigns. Anything else is applied by the
    // network under its external id.
    if (content.budget) {
      if (!campaign) throw new FunctionProblem(404, 'This campaign no longer exists')
      await changeBudget(call, campaign, content.budget, true)
      // The former budget is the one read before the change. Going from 20 to 30 keeps { budget:
      // 20 }, and a revert later expects to find 30.
      await change(keepApplied, [id, { budget: before }])
    } else {
      const network = adNetworks[account.platform].recommendations
      if (!network || !external) throw new FunctionProblem(409, 'This can only be applied at the network itself')
      await network.apply(await accessTo(call.backend, account), external)
      // Null as the former state makes can_revert false, so revert refuses this row.
      await change(keepApplied, [id, null])
      await tellApplied(call, row, account)
    }
  } catch (error) {
    // Gives the claim back, so that a failed attempt can be repeated at once instead of after two
    // minutes.
    await change(keepStatus, [id, 'open', null])
    throw error
  }
}

/** Gives a campaign the budget that it had before, unless somebody has chosen another one since. */
async function revert(call: FunctionCall, row: Row) {
  const { campaign_id: campaign, former, content, budget_amount: now } = row
  if (row.status !== 'applied') throw new FunctionProblem(409, 'Somebody has decided on this already')
  if (row.can_revert === false || !former?.budget || !campaign) {
    throw new FunctionProblem(409, 'This recommendation cannot be reverted')
  }
  if (row.is_late) throw new FunctionProblem(409, 'Revert window has expired')
  // If 30 was suggested and the campaign now has 35, somebody chose 35, and going back to the
  // former 20 would undo that choice.
  if (now !== content.budget) throw new FunctionProblem(409, 'Somebody has changed this budget since')
  // The budget moves first. If that is refused, the row stays applied and the revert can be tried
  // again.
  await changeBudget(call, campaign, former.budget)
  await call.asService((sql) => sql.query(keepStatus, [row.id, 'open', null]))
}

/** Decides on one suggestion. The right to change ads was asked before. */
export async function actOnRecommendation(call: FunctionCall, platform: AdPlatform, sent: Sent) {
  const [row] = await call.asCaller((sql) => sql.query<Row>(read, [sent.recommendation_id, sent.workspace_id]))
  if (!row) throw new FunctionProblem(404, 'This recommendation no longer exists')
  // A missing account fails this check too, so apply can rely on having one.
  if (row.account?.platform !== platform) throw new FunctionProblem(409, 'No account linked to this recommendation')
  if (sent.action === 'apply_recommendation') await apply(call, row, row.account)
  else if (sent.action === 'revert_recommendation') await revert(call, row)
  else {
    // Dismissing and restoring are the same step in opposite directions, each allowed from one
    // status only.
    const [from, to] = sent.action === 'dismiss_recommendation' ? ['open', 'dismissed'] : ['dismissed', 'open']
    if (row.status !== from) throw new FunctionProblem(409, 'Somebody has decided on this already')
    await call.asService((sql) => sql.query(keepStatus, [row.id, to, sent.dismiss_reason || null]))
  }
  return { success: true }
}

/**
 * A suggestion whose campaign we do not know is stored without one. On conflict, a row that is no
 * longer open keeps its content, which revert needs to compare budgets.
 */
const keep = `
  insert into hub_ad_recommendations (workspace_id, account_id, campaign_id, recommendation_type, content, external_recommendation_id)
  select a.workspace_id, a.id, c.id, r.recommendation_type, r.content, r.external_recommendation_id
  from jsonb_to_recordset($2::jsonb) r (external_recommendation_id text, recommendation_type text, campaign text, content jsonb)
  join hub_ad_platform_accounts a on a.id = $1
  left join hub_ad_campaigns c on c.account_id = a.id and c.external_campaign_id = r.campaign
  on conflict (account_id, external_recommendation_id) do update set content = excluded.content, campaign_id = excluded.campaign_id
  where hub_ad_recommendations.status = 'open'`

/**
 * An empty list matches every open row of the account, so a network that suggests nothing clears
 * them all.
 */
const forget = `
  delete from hub_ad_recommendations where account_id = $1 and status = 'open' and external_recommendation_id <> all ($2::text[])`

/** Asks a network what it suggests now. What it no longer suggests goes, unless somebody has decided on it. */
export async function fetchRecommendations({ asCaller, asService, backend }: FunctionCall, id: string) {
  const [account] = await asCaller((sql) =>
    sql.query<AdAccountRow>(`select ${accountColumns} from hub_ad_platform_accounts a where a.id = $1`, [id]),
  )
  const network = account && adNetworks[account.platform].recommendations
  // Null means that there is no account or that its network offers no recommendations. Zero means
  // that it was asked and had none.
  if (!network) return { found: null }
  // The network is asked before anything is written, so a failure here leaves the stored
  // suggestions alone.
  const found = await network.list(await accessTo(backend, account))
  await asService(async (sql) => {
    await sql.query(keep, [id, JSON.stringify(found)])
    await sql.query(forget, [id, found.map((one) => one.external_recommendation_id)])
  })
  return { found: found.length }
}
