/*
 * Describes the query for the conversions of one account. Workspace and account are part of its
 * key, so accounts don't share a cached list.
 */
import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { callFunction } from '~/packages/db/callFunction'

/** Google itself is asked what counts there. */
export const conversionsQuery = (workspace_id: string, customer_id: string) =>
  queryOptions({
    queryKey: ['google-ads-conversions', workspace_id, customer_id],
    queryFn: () => callFunction('google-ads-api', { action: 'conversions', workspace_id, customer_id }, 'conversions'),
  })

/**
 * Taken from the answer, so it follows what the function returns.
 */
export type AdConversion = AnswerOf<typeof conversionsQuery>[number]
