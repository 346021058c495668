import { queryOptions, useQuery } from '@tanstack/react-query'
import { jsonObject } from '~/packages/db/jsonObject'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { withoutTags } from '~/packages/core/social/hashtagRules'
import { hashtagRuleOf, placeHashtags, type HashtagRule } from '~/packages/core/social/placeHashtags'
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
 * A post as it is pasted into a network, with all tags that the workspace always wants, and none that it forbids. `network` is the id of
 * one, which may have rules of its own, takes only so many tags, and may want some of them in the first comment.
 */
export function wordsFor({ caption, hashtags }: Post, set: HashtagSet = noHashtagRules, network = '') {
  const own = jsonObject(set.platformRules[network])
  const banned = [...textsIn(own.banned_tags), ...set.bannedTags]
  const refused = new Set(banned.map(keyOf))
  const always = [...textsIn(own.always_tags), ...set.alwaysTags].filter((tag) => !refused.has(keyOf(tag)))
  const usual: HashtagRule = network
    ? hashtagRuleOf(network)
    : { maxTags: always.length + hashtags.length, placement: 'caption' }
  const rule = { ...usual, maxTags: Math.max(usual.maxTags, always.length) }
  const placed = placeHashtags({ aiTags: hashtags, brandAlways: always, banned, platform: network, rule })
  const written = (tags: string[]) => tags.map((tag) => `#${tag}`).join(' ')
  const words = caption && withoutTags(caption, banned)
  return {
    caption: [words, written(placed.caption)].filter(Boolean).join('\n\n'),
    firstComment: written(placed.firstComment),
  }
}

export type PostWords = ReturnType<typeof wordsFor>

export const captionFor = (...asked: Parameters<typeof wordsFor>): string => wordsFor(...asked).caption

/** What the workspace in view wants; nothing until it is known. */
export const useHashtagSet = (): HashtagSet | undefined => useQuery(hashtagSetQuery(useWorkspaceId())).data
