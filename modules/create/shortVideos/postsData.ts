import { queryOptions } from '@tanstack/react-query'
import { keepForOffline } from '~/packages/core/offline/snapshots'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { requireChanged } from '~/shared/records/requireChanged'
import { invokeGlintoFunction } from './coachCalls'
import { forgetFilmsOf } from './film/deviceFilms'
import type { ContentSuggestion } from './posts'

type Tables = Database['public']['Tables']
type Changes = Tables['glinto_content_suggestions']['Update']

const posts = () => backendClient.from('glinto_content_suggestions')

/** What is planned for a day, and its ideas. */
export const todaysPostsQuery = (userId: string, day: string) =>
  queryOptions({
    queryKey: ['glinto-posts', 'day', userId, day],
    queryFn: async ({ signal }) => {
      const { data } = await posts()
        .select()
        .eq('user_id', userId)
        .or(`scheduled_date.eq.${day},and(proposed_on.eq.${day},scheduled_date.is.null)`)
        .in('status', ['pending', 'viewed'])
        .order('proposed_on', { nullsFirst: true })
        .order('created_at')
        .order('id')
        .limit(20)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: userId !== '',
    staleTime: 60_000,
  })

export const postQuery = (id: string) =>
  queryOptions({
    queryKey: ['glinto-posts', 'one', id],
    queryFn: async ({ signal }) =>
      (await posts().select().eq('id', id).abortSignal(signal).maybeSingle().throwOnError()).data,
  })

/** Ideas of a kind that nobody has used yet, the newest first. */
export const fetchSuggestionsBySource = async (userId: string, sourceTypes: string[], limit: number) => {
  const { data } = await posts()
    .select()
    .eq('user_id', userId)
    .in('source_type', sourceTypes)
    .in('status', ['pending', 'viewed'])
    .order('created_at', { ascending: false })
    .limit(limit)
    .throwOnError()
  return data
}

/** What somebody has written or chosen and not filmed yet, the last of it first. */
export const fetchOwnPosts = async (userId: string) => {
  const { data } = await posts()
    .select()
    .eq('user_id', userId)
    .eq('is_proposal', false)
    .in('status', ['pending', 'viewed'])
    .is('cloud_video_url', null)
    .order('updated_at', { ascending: false })
    .limit(100)
    .throwOnError()
  return data
}

export async function keepPost(row: Tables['glinto_content_suggestions']['Insert']) {
  const { data } = await posts().upsert(row).select().throwOnError()
  return requireChanged(data)[0]!
}

export async function changePost(id: string, changes: Changes) {
  requireChanged((await posts().update(changes).eq('id', id).select('id').throwOnError()).data)
}

type Written = Pick<ContentSuggestion, 'id' | 'updated_at'>

/** Takes a script back that AI wrote into a post, or the post that it made. One that somebody has changed since stays. */
export async function takeScriptBack({ id, updated_at }: Written, before?: ContentSuggestion) {
  const { data: now } = await posts().select('updated_at').eq('id', id).maybeSingle().throwOnError()
  if (!now || Date.parse(now.updated_at) !== Date.parse(updated_at)) return false
  if (!before) await deletePost(id)
  else {
    const { script_content, caption, hashtags, cta, is_plain } = before
    await changePost(id, { script_content, caption, hashtags, cta, is_plain })
  }
  return true
}

export async function deletePost(id: string) {
  await posts().delete().eq('id', id).throwOnError()
  await forgetFilmsOf(id).catch((error: unknown) => console.warn('[short videos]', error))
}

export const creatorQuery = (userId: string) =>
  queryOptions({
    queryKey: ['glinto-creator', userId],
    queryFn: ({ queryKey, signal }) => {
      const profile = backendClient.from('glinto_creator_profiles').select().eq('user_id', userId)
      const read = profile.abortSignal(signal).maybeSingle().throwOnError()
      // Without it none of the views would open without a connection.
      return keepForOffline(
        `short-posts-profile:${userId}`,
        queryKey,
        Promise.resolve(read).then(({ data }) => data),
      )
    },
    enabled: userId !== '',
    staleTime: 5 * 60_000,
  })
export type CreatorProfile = Tables['glinto_creator_profiles']['Row']

export async function keepCreator(row: Tables['glinto_creator_profiles']['Insert']) {
  await backendClient.from('glinto_creator_profiles').upsert(row).throwOnError()
}

/** Takes away proposals that nobody has worked on, for new ones that fit. */
export const renewProposals = async () => {
  await backendClient.rpc('renew_glinto_proposals').throwOnError()
}

/** The seasonal subjects and next holidays where the person is. */
export const trendsQuery = (userId: string) =>
  queryOptions({
    queryKey: ['glinto-trends', userId],
    queryFn: async () => (await invokeGlintoFunction('get-trends', {})).trends,
    enabled: userId !== '',
    staleTime: 60 * 60_000,
  })
export type TrendItem = Awaited<ReturnType<NonNullable<ReturnType<typeof trendsQuery>['queryFn']>>>[number]
