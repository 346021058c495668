import { queryOptions, useQuery } from '@tanstack/react-query'
import { jsonObject } from '~/packages/db/jsonObject'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { withoutTags } from '~/packages/core/social/hashtagRules'
import { placeHashtags, usualTags } from '~/packages/core/social/placeHashtags'
import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'

export type HashtagSet = {
  /** Every post carries them. */
  alwaysTags: string[]
  /** No post may. */
  bannedTags: string[]
  /** The same two lists for single networks. */
  platformRules: Record<string, Json | undefined>
}

export const noHashtagRules: HashtagSet = { alwaysTags: [], bannedTags: [], platformRules: {} }

/** What a workspace wants of the tags of its posts. Nothing where it has no wishes. */
export async function loadHashtagSet(workspaceId = getCurrentWorkspaceId()): Promise<HashtagSet> {
  if (!workspaceId) return noHashtagRules
  const { data } = await backendClient
    .from('brand_hashtag_sets')
    .select('always_tags, banned_tags, platform_rules')
    .eq('workspace_id', workspaceId)
    .maybeSingle()
    .throwOnError()
  return data
    ? { alwaysTags: data.always_tags, bannedTags: data.banned_tags, platformRules: jsonObject(data.platform_rules) }
    : noHashtagRules
}

export const hashtagSetQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['hashtag-set', workspaceId],
    queryFn: () => loadHashtagSet(workspaceId),
    staleTime: 5 * 60_000,
  })

export const textsIn = (value: Json | undefined): string[] =>
  Array.isArray(value) ? value.filter((tag) => typeof tag === 'string') : []

const keyOf = (tag: string) => tag.replace('#', '').toLowerCase()

type Post = { caption: string | null; hashtags: string[] }

/**
 * The caption of a post with its tags, as it is pasted into a network: with all that the workspace always wants, and none that it
 * forbids. `network` is the id of one, which may have rules of its own and takes only so many tags.
 */
export function captionFor({ caption, hashtags }: Post, set: HashtagSet = noHashtagRules, network = ''): string {
  const own = jsonObject(set.platformRules[network])
  const banned = [...textsIn(own.banned_tags), ...set.bannedTags]
  const refused = new Set(banned.map(keyOf))
  const always = [...textsIn(own.always_tags), ...set.alwaysTags].filter((tag) => !refused.has(keyOf(tag)))
  const most = network ? usualTags(network) : always.length + hashtags.length
  const rule = { placement: 'caption', maxTags: Math.max(most, always.length) } as const
  const { all } = placeHashtags({ aiTags: hashtags, brandAlways: always, banned, platform: network, rule })
  const words = caption && withoutTags(caption, banned)
  return [words, all.map((tag) => `#${tag}`).join(' ')].filter(Boolean).join('\n\n')
}

/** What the workspace in view wants; nothing until it is known. */
export const useHashtagSet = (): HashtagSet | undefined => useQuery(hashtagSetQuery(useWorkspaceId())).data
