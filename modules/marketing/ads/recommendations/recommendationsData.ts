/*
 * Defines the queries for stored recommendations: the filtered list for screens and the ids of
 * those still waiting. Both begin their key with the same two parts, name and workspace, so
 * invalidating by these reaches the list and the count together.
 */
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/**
 * The tabs a person can choose from. Rows can also be stored as "applying", which the list shows
 * under open.
 */
export type Decision = 'open' | 'applied' | 'dismissed'
type Filters = { status: Decision; accountIds?: string[]; campaignId?: string }

/** What the networks suggest, the newest first. */
export const recommendationsQuery = (workspaceId: string, { status, accountIds, campaignId }: Filters) =>
  backendQuery(['ad-recommendations', workspaceId, status, accountIds?.join() ?? '*', campaignId ?? '*'], () => {
    // Filters are added when they are given. An empty accountIds is still a list and thus narrows
    // to nothing, while undefined leaves all accounts in. At most the 100 newest rows come back.
    let found = backendClient
      .from('hub_ad_recommendations')
      .select(
        `id, recommendation_type, content, status, dismiss_reason, former, can_revert, revert_expires_at, created_at, account:hub_ad_platform_accounts(id, platform, account_name), campaign:hub_ad_campaigns(id, name, budget_amount, budget_type, currency)`,
      )
      .eq('workspace_id', workspaceId)
      // What is on its way stays where it was.
      .in('status', status === 'open' ? ['open', 'applying'] : [status])
    if (accountIds) found = found.in('account_id', accountIds)
    if (campaignId) found = found.eq('campaign_id', campaignId)
    return found.order('created_at', { ascending: false }).limit(100)
  })

/**
 * Derived from the query's answer, so a column added to or taken from the select changes this type
 * with it.
 */
export type AdRecommendation = AnswerOf<typeof recommendationsQuery>[number]

/** How many wait for somebody to decide. */
export const waitingRecommendationsQuery = (workspaceId: string) =>
  backendQuery(['ad-recommendations', workspaceId, 'waiting'], () =>
    backendClient.from('hub_ad_recommendations').select('id').eq('workspace_id', workspaceId).eq('status', 'open'),
  )
