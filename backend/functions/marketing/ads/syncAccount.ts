/*
 * Brings one ad account up to date with its network, then lets the rest of the system react to the
 * new figures. A claim on the account row keeps two readings apart. The network is read while no
 * transaction is open, everything found is stored in a single transaction, and that same
 * transaction releases the claim. Reviews, the alert about the daily cap and the rules follow
 * afterwards, because they should see stored results. A failure is recorded on the account and in
 * its log, and releases the claim too.
 */
import type { Backend } from '~/backend/server/backend'
import { service as everything, type Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { refusalFor } from '~/backend/server/texts/textsIn'
import { accessTo, accountColumns, adNetworks, type AdAccountRow } from './adAccess'
import { alertAboutAds } from './alerts'
import { placesOf } from './changeCampaign'
import { keepKeywords } from './keepKeywords'
import { followReviews } from './programs/followReviews'
import { runAdRules } from './rules'

/**
 * The claim leaves sync_problem untouched, so former_problem tells how the reading before this one
 * ended.
 */
type Claimed = AdAccountRow & { last_synced_at: string | null; former_problem: string | null; log_id: string }

/** One reading of an account at a time; one that was cut short lets the next begin after ten minutes. */
const claim = `
  with taken as (
    update hub_ad_platform_accounts a set syncing_since = now() where id = $1 and coalesce(syncing_since < now() - interval '10 minutes', true)
    returning ${accountColumns}, a.last_synced_at, a.sync_problem as former_problem
  ), log as (insert into ad_sync_logs (account_id, workspace_id) select id, workspace_id from taken returning id, account_id)
  select taken.*, log.id as log_id from taken join log on log.account_id = taken.id`

/** What we are changing at the moment is told by that change. */
const keepCampaigns = `
  insert into hub_ad_campaigns as c (workspace_id, account_id, platform, currency, external_campaign_id, name, status, budget_type, budget_amount,
    start_date, end_date, targeting, channel, is_shown)
  select $1, $2, $3, $4, r.external_campaign_id, r.name, r.status, r.budget_type, r.budget_amount, r.start_date, r.end_date, r.targeting,
    r.channel, r.is_shown
  from jsonb_populate_recordset(null::hub_ad_campaigns, $5::jsonb) r
  on conflict (account_id, external_campaign_id) do update set name = excluded.name, currency = excluded.currency,
    channel = excluded.channel, is_shown = excluded.is_shown,
    status = case when c.pending_since > now() - interval '2 minutes' then c.status else excluded.status end,
    budget_type = excluded.budget_type,
    budget_amount = case when c.pending_since > now() - interval '2 minutes' then c.budget_amount else excluded.budget_amount end,
    start_date = case when c.pending_since > now() - interval '2 minutes' then c.start_date else excluded.start_date end,
    end_date = case when c.pending_since > now() - interval '2 minutes' then c.end_date else excluded.end_date end,
    targeting = case when c.pending_since > now() - interval '2 minutes' then c.targeting
      else c.targeting - 'locations' || excluded.targeting end,
    is_uncertain = c.is_uncertain and c.pending_since > now() - interval '2 minutes'`

/** What was deleted at the network keeps what it cost. */
const closeOthers = `
  update hub_ad_campaigns set status = 'removed' where account_id = $1 and external_campaign_id is not null
    and external_campaign_id <> all ($2::text[]) and status <> 'removed' and coalesce(pending_since < now() - interval '2 minutes', true)`

/**
 * Results are matched to stored campaigns, so campaigns must be written first, and results of an
 * unknown one are dropped. With 2000 impressions, 50 clicks and a spend of 25, ctr is 2.5, cpc 0.5
 * and cpm 12.5. The 100.0 avoids whole-number division, which would give 2. Without impressions or
 * clicks the rates that divide by them are null.
 */
const keepResults = `
  insert into hub_ad_performance (campaign_id, workspace_id, date, impressions, clicks, spend, conversions, ctr, cpc, cpm)
  select c.id, c.workspace_id, r.date, r.impressions, r.clicks, r.spend, r.conversions,
    100.0 * r.clicks / nullif(r.impressions, 0), r.spend / nullif(r.clicks, 0), 1000 * r.spend / nullif(r.impressions, 0)
  from jsonb_to_recordset($2::jsonb) r (external_campaign_id text, date date, impressions bigint, clicks bigint, spend numeric, conversions numeric)
  join hub_ad_campaigns c on c.account_id = $1 and c.external_campaign_id = r.external_campaign_id
  on conflict (campaign_id, date, creative_id) do update set impressions = excluded.impressions, clicks = excluded.clicks,
    spend = excluded.spend, conversions = excluded.conversions, ctr = excluded.ctr, cpc = excluded.cpc, cpm = excluded.cpm`

/**
 * Null as the problem means success, and only then does last_synced_at move. An account whose
 * first reading failed therefore still gets the long first period next time. The log is updated
 * even though the main statement does not refer to it, as Postgres runs such a part in any case.
 */
const end = `
  with log as (update ad_sync_logs set finished_at = now(), campaigns_synced = $3, problem = $4 where id = $2)
  update hub_ad_platform_accounts set syncing_since = null, sync_problem = $4,
    last_synced_at = case when $4::text is null then now() else last_synced_at end
  where id = $1`

/**
 * Gives a day in UTC as year, month and day. Zero gives today.
 */
const dayBefore = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString().slice(0, 10)
/** The first reading goes this far back. Later ones read again what networks still correct. */
const [wholePast, corrected] = [90, 30]

/** Reads an account with its campaigns and daily results from its network. A second reading doubles nothing. */
export async function syncAccount(backend: Backend, id: string): Promise<{ campaigns_synced: number }> {
  // Each call is a transaction of its own, so the claim is committed before the network is asked.
  const run = <T>(work: (sql: Sql) => Promise<T>) => backend.database.transaction(everything, work)
  const [account] = await run((sql) => sql.query<Claimed>(claim, [id]))
  // Thrown outside the try, since the catch would release a claim that belongs to the other
  // reading.
  if (!account) throw new FunctionProblem(409, 'This account is being synced already')
  const { workspace_id, platform, currency, last_synced_at, log_id } = account
  try {
    const access = await accessTo(backend, account)
    const found = await adNetworks[platform].campaigns(access)
    // The network's countries become our targeting, the shape in which keepCampaigns merges them
    // with what is stored.
    const campaigns = found.map(({ countries, ...one }) => ({ ...one, targeting: placesOf(countries) }))
    // An account that has never been read successfully gets 90 days, any other 30.
    const from = dayBefore(last_synced_at ? corrected : wholePast)
    const results = await adNetworks[platform].results(access, from, dayBefore(0))
    const { keywords } = adNetworks[platform]
    // Keywords are asked for only if the account has a search campaign. Otherwise both lists stay
    // empty.
    const isSearched = keywords && found.some(({ channel }) => channel === 'search')
    const groups = isSearched ? await keywords.groups(access) : []
    const negatives = isSearched ? await keywords.negatives(access) : []
    // All of this is stored or none of it. Campaigns come before the results that join them, and
    // the claim is released last, together with the data.
    await run(async (sql) => {
      await sql.query(keepCampaigns, [workspace_id, id, platform, currency, JSON.stringify(campaigns)])
      // Takes the full list of what was found. An empty one closes each campaign known at the
      // network, except those with a change under way.
      await sql.query(closeOthers, [id, campaigns.map((one) => one.external_campaign_id)])
      await sql.query(keepResults, [id, JSON.stringify(results)])
      if (keywords) await keepKeywords(sql, id, groups, negatives)
      await sql.query(end, [id, log_id, campaigns.length, null])
    })
    // From here on the results are committed and the claim is free. An error that reaches this
    // point is still recorded as a problem of the account, but the stored results stay.
    await followReviews(backend, access, account)
    await alertAboutCap(backend, workspace_id)
    await runAdRules(backend, account)
    return { campaigns_synced: campaigns.length }
  } catch (error) {
    // Only messages written for people are kept. Any other error is replaced by a general
    // sentence.
    const problem = error instanceof FunctionProblem ? error.message : 'Something went wrong here. Try again'
    // Needs a transaction of its own, because a failed one has been rolled back together with its
    // release of the claim.
    await run((sql) => sql.query(end, [id, log_id, 0, problem]))
    // Alerts only when the reading before went well, so an account that keeps failing is told of
    // once, not at each attempt.
    if (!account.former_problem) {
      const name = account.account_name ?? account.account_id
      await alertAboutAds(backend, workspace_id, ({ t, language }) => ({
        subject: t('marketing:alerts.notSynced', '{{name}} could not be synced', { name }),
        text: refusalFor(language, problem),
      }))
    }
    throw error
  }
}

/** Each day once: what it cost, in a currency whose cap it exceeds. Yesterday is whole only today, when its last costs are known. */
const overspent = `
  with spent as (
    select p.date, c.currency, sum(p.spend) as spend from hub_ad_performance p join hub_ad_campaigns c on c.id = p.campaign_id
    where p.workspace_id = $1 and p.date between current_date - 1 and current_date group by 1, 2
  ), over as (
    select o.date, o.currency, o.spend from spent o join hub_ad_safety_settings s on s.workspace_id = $1
    where o.spend > (s.daily_caps ->> o.currency)::numeric and o.date > coalesce(s.cap_alert_on, '-infinity') order by o.date, o.spend desc limit 1
  )
  update hub_ad_safety_settings s set cap_alert_on = over.date from over where s.workspace_id = $1
  returning over.date::text as day, over.date = current_date as is_today, currency, round(spend, 2)::text as spend, daily_caps ->> currency as cap`

/**
 * Sums arrive as text and are turned into numbers just before they are formatted.
 */
type Overspent = { day: string; is_today: boolean; currency: string; spend: string; cap: string }

/**
 * The query picks the earliest day over its cap that was not told yet and marks it in the same
 * statement, so a later call does not find it again. If several currencies exceed their caps on
 * that day, the largest spend is the one told.
 */
async function alertAboutCap(backend: Backend, workspaceId: string): Promise<void> {
  const [over] = await backend.database.transaction(everything, (sql) => sql.query<Overspent>(overspent, [workspaceId]))
  if (!over) return
  const { day, is_today, currency, spend, cap } = over
  await alertAboutAds(backend, workspaceId, ({ t, money, day: write }) => {
    const sums = { spent: money(Number(spend), currency), cap: money(Number(cap), currency) }
    return {
      subject: t('marketing:alerts.cap', 'Ads cost more than their cap'),
      text: is_today
        ? t('marketing:alerts.capToday', 'Your ads have cost {{spent}} today. The cap is {{cap}} a day.', sums)
        : t('marketing:alerts.capOn', 'Your ads have cost {{spent}} on {{day}}. The cap is {{cap}} a day.', {
            ...sums,
            day: write(day),
          }),
    }
  })
  // Yesterday comes first if both days are over. Since it is now marked, the second round can find
  // only today, and ends there.
  if (!is_today) await alertAboutCap(backend, workspaceId)
}
