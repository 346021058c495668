/*
 * Builds the queries through which campaigns, their results, accounts, waiting changes, logs and
 * settings are read, and holds one write, for the safety settings. A builder pairs a cache key
 * with a function that sends the request, so nothing is read until a screen uses the query. The
 * row types are derived from the builders, which means that a changed select also changes what the
 * screens may touch. The first part of a key is shared on purpose: labels and running campaigns
 * begin with 'ad-campaigns', so refreshing that name reaches them too.
 */
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { allRowsQuery, backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { criteriaOf } from '~/shared/records/filters'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { recordQuery } from '~/shared/records/recordQuery'
import { adList, dayText, resolveAdDateRange, timeBefore } from './ads'

/** Everything that shows campaigns. */
export const adQueries = ['ad-campaigns', 'ad-totals', 'ad-performance', 'campaign-actions', 'ad-audit-logs']

/** What the database is asked for: the same for rows and sums. */
const wantedAds = (workspaceId: string, { search, filters }: ListState, period: string) => {
  // The period is turned into days when the request runs, while the keys of the page and the
  // totals hold only its name. Both go through here, so a sum covers the same search, filters and
  // days as the rows above it.
  const { from, to } = resolveAdDateRange(period)
  return {
    p_workspace_id: workspaceId,
    p_from: dayText(from),
    p_to: dayText(to),
    p_search: search,
    p_criteria: JSON.stringify(criteriaOf(adList.filters, filters)),
  }
}

/** One page of campaigns, with what they cost and brought in. */
export const adsPageQuery = (workspaceId: string, state: ListState, period: string) =>
  listPageQuery('ad-campaigns', workspaceId, { ...state, period }, () =>
    inOrder(
      backendClient.rpc('ads_with_results', wantedAds(workspaceId, state, period), { get: true, count: 'exact' }),
      state.sort,
    ),
  )

/**
 * The answer of a page holds its rows under data, so the type steps through that before it takes
 * one element.
 */
export type ListedAd = AnswerOf<typeof adsPageQuery>['data'][number]

/** What all campaigns of a list cost and brought in, summed by the database, each currency by itself. */
export const adTotalsQuery = (workspaceId: string, state: ListState, period: string) =>
  backendQuery(['ad-totals', workspaceId, JSON.stringify([state.search, state.filters]), period], () =>
    backendClient.rpc('ad_totals', wantedAds(workspaceId, state, period), { get: true }),
  )

/** What campaigns are labelled with. */
export const adLabelsQuery = (workspaceId: string) =>
  backendQuery(['ad-campaigns', workspaceId, 'labels'], () =>
    backendClient.rpc('ad_labels', { p_workspace_id: workspaceId }, { get: true }),
  )

/**
 * An answer counts as fresh for 30 seconds; a part of the screen that mounts within that time uses
 * it again without a request.
 */
export const adCoverageQuery = (workspaceId: string) =>
  backendQuery(
    ['ad-sync-coverage', workspaceId],
    () => backendClient.rpc('hub_get_ad_sync_coverage', { p_workspace_id: workspaceId }, { get: true }),
    { staleTime: 30_000 },
  )

/**
 * Sorted by platform and then by name, so the accounts of one platform stand together. An answer
 * counts as fresh for five minutes, so whoever changes an account has to refresh this key to show
 * it sooner.
 */
export const adAccountsQuery = (workspaceId: string) =>
  backendQuery(
    ['ad-platform-accounts', workspaceId],
    () =>
      backendClient
        .from('hub_ad_platform_accounts')
        .select(
          `id, platform, account_id, account_name, currency, is_default, token_expires_at, last_synced_at, sync_problem, syncing_since`,
        )
        .eq('workspace_id', workspaceId)
        .order('platform')
        .order('account_name'),
    { staleTime: 300_000 },
  )

export type AdAccount = AnswerOf<typeof adAccountsQuery>[number]

/**
 * Reads the campaign together with its account and its ads, which the dialog and the screen expect
 * to find on it. The select has no filter of its own: workspace and id are handed to recordQuery.
 */
export const adCampaignQuery = (workspaceId: string, id: string) =>
  recordQuery('ad-campaigns', workspaceId, id, () =>
    backendClient
      .from('hub_ad_campaigns')
      .select(
        `*, account:hub_ad_platform_accounts(id, account_id, account_name, platform), creatives:hub_ad_creatives(id, asset_id, type, headline, description, call_to_action, link_url, media_url, status, place)`,
      ),
  )

/**
 * The answer can be empty when there is no such campaign. The type leaves that out, because the
 * parts that take a campaign are drawn only once there is one.
 */
export type AdCampaign = NonNullable<AnswerOf<typeof adCampaignQuery>>

/** The results of one campaign, a row a day; or those of as many days before. */
export const adPerformanceQuery = (workspaceId: string, campaignId: string, period: string, isBefore = false) => {
  const range = resolveAdDateRange(period)
  // The days before are derived from the resolved range, so both calls have to get the same period
  // to be comparable.
  const { from, to } = isBefore ? timeBefore(range) : range
  // The key holds the days and not the name of the period, so the range and the one before it are
  // kept apart, and a period that has moved on is read anew. Both ends are included: from the 1st
  // to the 7th gives seven dates. The id settles the order of rows that share a date.
  return allRowsQuery(['ad-performance', workspaceId, campaignId, dayText(from), dayText(to)], () =>
    backendClient
      .from('hub_ad_performance')
      .select('id, date, impressions, clicks, spend, conversions')
      .eq('campaign_id', campaignId)
      .gte('date', dayText(from))
      .lte('date', dayText(to))
      .order('date')
      .order('id'),
  )
}

export type AdDay = AnswerOf<typeof adPerformanceQuery>[number]

/** Changes that wait for somebody to confirm them, some of them in the name of a rule. */
export const waitingActionsQuery = (workspaceId: string) =>
  backendQuery(['campaign-actions', workspaceId], () =>
    backendClient
      .from('hub_ad_pending_actions')
      .select(
        `id, action_type, old_amount, new_amount, label, problem, created_by, campaign:hub_ad_campaigns(id, name, platform, currency, budget_type), run:hub_ad_rule_runs(rule:hub_ad_automation_rules(name))`,
      )
      .eq('workspace_id', workspaceId)
      .eq('status', 'pending')
      .order('created_at'),
  )

export type WaitingAction = AnswerOf<typeof waitingActionsQuery>[number]

/** The stop and the caps. */
export const adSafetyQuery = (workspaceId: string) =>
  backendQuery(['ad-safety', workspaceId], () =>
    backendClient.rpc('ad_safety', { p_workspace_id: workspaceId }, { get: true }),
  )

/** Campaigns of an account that run at its network, whatever happens here. */
export const runningAdsQuery = (accountId: string) =>
  backendQuery(['ad-campaigns', 'running', accountId], () =>
    backendClient
      .from('hub_ad_campaigns')
      .select('id, name')
      .eq('account_id', accountId)
      .eq('status', 'active')
      .order('name'),
  )

/**
 * A filter that is left out does not narrow the result.
 */
type AuditFilters = { actionTypes?: string[]; objectType?: string; platform?: AdPlatform; limit?: number }

/** Who changed what, the last first. */
export const adAuditLogsQuery = (workspaceId: string, filters: AuditFilters = {}) => {
  const { actionTypes = [], objectType, platform, limit = 100 } = filters
  // The key takes the filters as they were handed over, before the defaults: {} and { limit: 100 }
  // send the same request but are kept as two answers.
  return backendQuery(['ad-audit-logs', workspaceId, JSON.stringify(filters)], () => {
    let found = backendClient
      .from('hub_ad_audit_logs')
      .select('*, actor:profiles(display_name)')
      .eq('workspace_id', workspaceId)
    // An empty list means no narrowing. Passed on to the database as it is, it would match no row
    // at all.
    if (actionTypes.length > 0) found = found.in('action_type', actionTypes)
    if (objectType) found = found.eq('object_type', objectType)
    if (platform) found = found.eq('platform', platform)
    // With the newest first, the limit cuts off the oldest: of 250 entries, the latest 100 are
    // returned by default.
    return found.order('created_at', { ascending: false }).limit(limit)
  })
}

export type AdAuditLog = AnswerOf<typeof adAuditLogsQuery>[number]

/**
 * Its key begins like that of adSafetyQuery, so refreshing 'ad-safety' for a workspace renews
 * both. The answer is a list, and it is empty as long as nothing has been stored.
 */
export const adSettingsQuery = (workspaceId: string) =>
  backendQuery(['ad-safety', workspaceId, 'settings'], () =>
    backendClient
      .from('hub_ad_safety_settings')
      .select('daily_caps, rule_increase_cap, rule_decrease_cap, mail_alerts, slack_alerts, slack_webhook_url')
      .eq('workspace_id', workspaceId),
  )

/**
 * Taken from the table's own row type. The names have to match the select in adSettingsQuery.
 */
export type AdSettings = Pick<
  Database['public']['Tables']['hub_ad_safety_settings']['Row'],
  'daily_caps' | 'rule_increase_cap' | 'rule_decrease_cap' | 'mail_alerts' | 'slack_alerts' | 'slack_webhook_url'
>

/**
 * Adds the row if there is none, or else changes only the columns in settings; columns left out
 * keep their values. It refreshes no query, so the caller has to do that.
 */
export async function keepAdSettings(workspace_id: string, settings: Partial<AdSettings>): Promise<void> {
  // throwOnError turns a refused write into a rejected promise. Without it the error would sit
  // unread in the answer and the caller would take the settings as stored.
  await backendClient
    .from('hub_ad_safety_settings')
    .upsert({ workspace_id, ...settings })
    .throwOnError()
}
