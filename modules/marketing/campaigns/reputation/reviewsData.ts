/*
 * Holds the platforms that can carry figures, and reads and writes those figures per workspace.
 * The ids in the list are what the platform column of a row is compared with.
 */
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { requireChanged } from '~/shared/records/requireChanged'

export const reviewPlatforms = [
  { id: 'google', name: 'Google' },
  { id: 'trustpilot', name: 'Trustpilot' },
  { id: 'tripadvisor', name: 'Tripadvisor' },
  { id: 'facebook', name: 'Facebook' },
]

export const reviewStatsQuery = (workspaceId: string) =>
  backendQuery(['review-stats', workspaceId], () =>
    backendClient.from('review_stats').select('*').eq('workspace_id', workspaceId),
  )
export type ReviewStats = AnswerOf<typeof reviewStatsQuery>[number]

/**
 * Inserts or overwrites, because workspace and platform together name one row. The id is selected
 * so that the written rows come back for requireChanged to look at.
 */
export async function keepReviewStats(row: Database['public']['Tables']['review_stats']['Insert']): Promise<void> {
  const kept = backendClient.from('review_stats').upsert(row, { onConflict: 'workspace_id,platform' })
  requireChanged((await kept.select('id').throwOnError()).data)
}
