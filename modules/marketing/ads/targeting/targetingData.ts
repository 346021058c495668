/*
 * Describes the two reads behind targeting: the kept sets, straight from their table, and the
 * check of interests, through the function of the network concerned.
 */
import type { AdPlatform } from '~/packages/core/marketing/adPlatforms'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'

/**
 * The first part of the key is what saving and deleting invalidate, so it has to stay the same in
 * all three places.
 */
export const targetSetsQuery = (workspaceId: string) =>
  backendQuery(['ad-target-sets', workspaceId], () =>
    backendClient.from('hub_ad_target_sets').select().eq('workspace_id', workspaceId).order('name'),
  )

export type TargetSet = AnswerOf<typeof targetSetsQuery>[number]

/** Which of these interests a network knows, and what it offers in place of the others. */
export const interestsQuery = (
  workspace_id: string,
  platform: AdPlatform,
  account_id: string,
  interests: string[],
) => ({
  queryKey: ['ad-interests', workspace_id, platform, account_id, ...interests],
  // An answer counts as fresh for an hour (60 * 60_000 ms), and a failed call is not repeated.
  queryFn: () =>
    callFunction(`${platform}-ads-api`, { action: 'find_interests', workspace_id, account_id, interests }, 'interests'),
  staleTime: 60 * 60_000,
  retry: false,
})
