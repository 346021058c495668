import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'
import type { Database } from '~/packages/db/database.types'
import { queryOptions } from '@tanstack/react-query'
import { criteriaOf } from '~/shared/records/filters'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { recordQuery } from '~/shared/records/recordQuery'
import { requireChanged } from '~/shared/records/requireChanged'
import { campaignList, type LeftOut } from './campaigns'

/** Everything that shows campaigns. */
export const campaignQueries = ['email-campaigns', 'campaign-send-progress', 'campaign-people', 'campaign-forecast']

const audience = 'list:contact_segments(id, name, contact_count, is_dynamic), segment:hub_campaign_segments(id, name)'

export const campaignsPageQuery = (workspaceId: string, state: ListState) =>
  listPageQuery('email-campaigns', workspaceId, state, () => {
    const wanted = {
      p_workspace_id: workspaceId,
      p_search: state.search,
      p_criteria: JSON.stringify(criteriaOf(campaignList.filters, state.filters)),
    }
    const found = backendClient.rpc('filter_email_campaigns', wanted, { get: true, count: 'exact' })
    return inOrder(
      found.select(
        `id, name, subject, status, audience, scheduled_at, sent_at, created_at, created_by, recipient_count, sent_count, open_count,
         click_count, mailchimp_campaign_id, mailchimp_synced_at, ${audience}`,
      ),
      state.sort,
    )
  })

export type ListedCampaign = AnswerOf<typeof campaignsPageQuery>['data'][number]

export const campaignQuery = (workspaceId: string, id: string) =>
  recordQuery('email-campaigns', workspaceId, id, () =>
    backendClient.from('hub_email_campaigns').select(`*, ${audience}`),
  )

export type Campaign = NonNullable<AnswerOf<typeof campaignQuery>>

export const marketingStatsQuery = (workspaceId: string) =>
  backendQuery(
    ['contact-marketing-stats', workspaceId],
    () => backendClient.rpc('marketing_stats', { p_workspace_id: workspaceId }),
    { staleTime: 60_000 },
  )

export type Reach = {
  total: number
  people: number
  unanswered: number
  left_out: { reason: LeftOut; people: number; names: string[] }[]
}

/** How many get a draft, and who does not. */
export const reachQuery = (id: string) =>
  queryOptions({
    queryKey: ['campaign-people', 'reach', id],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .rpc('campaign_reach', { p_campaign_id: id })
        .abortSignal(signal)
        .throwOnError()
      return data as unknown as Reach
    },
  })

/** The people of a draft by their names, also those who are left out. */
export const draftPeopleQuery = (id: string, most: number) =>
  backendQuery(['campaign-people', 'draft', id, most], () =>
    backendClient.rpc('campaign_people', { p_campaign_id: id }).order('full_name').order('contact_id').limit(most),
  )

const atOnce = 1000

/** All of them, to be chosen anew. */
export const chosenPeopleQuery = (id: string) =>
  queryOptions({
    queryKey: ['campaign-people', 'chosen', id],
    queryFn: async ({ signal }) => {
      const all: Database['public']['Functions']['campaign_people']['Returns'] = []
      for (;;) {
        const found = backendClient
          .rpc('campaign_people', { p_campaign_id: id })
          .order('contact_id')
          .abortSignal(signal)
        // oxlint-disable-next-line no-await-in-loop -- each page begins where the last one ended
        const { data } = await found.range(all.length, all.length + atOnce - 1).throwOnError()
        all.push(...data)
        if (data.length < atOnce) return all
      }
    },
    // What was saved a moment ago is not what was read before.
    staleTime: 0,
    gcTime: 0,
  })

/** Who got a campaign, and what became of it, the latest first. */
export const recipientsQuery = (id: string, most: number) =>
  backendQuery(['campaign-people', 'sent', id, most], () =>
    backendClient
      .from('hub_campaign_recipients')
      .select(
        'id, contact_id, email, full_name, status, opened_at, clicked_at, answered_at, unsubscribed_at, unsubscribe_reason',
      )
      .eq('campaign_id', id)
      .order('clicked_at', { ascending: false, nullsFirst: false })
      .order('opened_at', { ascending: false, nullsFirst: false })
      .order('id')
      .limit(most),
  )

/** Who answered a campaign, with the mail, as far as one may open that mailbox. */
export const answersQuery = (id: string) =>
  backendQuery(['campaign-people', 'answers', id], () =>
    backendClient
      .from('hub_campaign_recipients')
      .select('id, contact_id, email, full_name, answered_at, answer:mail_messages(id, mailbox_id, body_preview)')
      .eq('campaign_id', id)
      .not('answered_at', 'is', null)
      .order('answered_at', { ascending: false })
      .limit(500),
  )

export const forecastQuery = (workspace_id: string, campaign_id: string) =>
  queryOptions({
    queryKey: ['campaign-forecast', workspace_id, campaign_id],
    queryFn: () => callFunction('predict-campaign-performance', { workspace_id, campaign_id }, 'prediction'),
    enabled: workspace_id !== '',
    staleTime: 60_000,
  })

export type CampaignFields = Database['public']['Tables']['hub_email_campaigns']['Insert']

/** Stores a draft. Repeated with the same id it brings that one up to date, so a lost answer may be asked for again. */
export async function keepCampaign(row: CampaignFields): Promise<void> {
  requireChanged((await backendClient.from('hub_email_campaigns').upsert(row).select('id').throwOnError()).data)
}

type Start = {
  campaign_id: string
  scheduled_at?: string
  batch_size: number
  send_rate_per_sec: number
  personalization_enabled: boolean
  ai_translate: boolean
}

/** Starts a campaign once; the answer says who did. */
export const startCampaign = (start: Start) => callFunction('queue-campaign-advanced', start)

/** Stops what has not left yet, and answers what has become of the campaign. */
export async function pauseCampaign(id: string): Promise<string> {
  return (await backendClient.rpc('pause_campaign', { p_campaign_id: id }).throwOnError()).data
}

export async function continueCampaign(id: string): Promise<void> {
  await backendClient.rpc('start_campaign', { p_campaign_id: id }).throwOnError()
}
