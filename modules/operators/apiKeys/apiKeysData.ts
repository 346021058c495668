/*
 * Reads API keys from the backend: one query for a page of rows, one for the figures. The page
 * query starts from the shared select, narrows it by status, then by search words, and orders it
 * last. The figures are five separate counts that load no rows.
 */
import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { buildSearchFilter } from '~/shared/records/searchFilter'

/**
 * In milliseconds: 24 × 60 × 60 × 1000 = 86,400,000.
 */
const day = 86_400_000

/** Narrows keys to those of a status. One that ran out but was never revoked counts as active, too. */
function ofStatus<Keys extends ReturnType<typeof keys>>(found: Keys, status: string | undefined): Keys {
  if (status === 'active') return found.eq('is_active', true).is('revoked_at', null) as Keys
  if (status === 'revoked') return found.not('revoked_at', 'is', null) as Keys
  if (status === 'expired') return found.lt('expires_at', new Date().toISOString()) as Keys
  return found
}

/**
 * The alias in the select puts the joined workspaces row under "workspace", the name by which the
 * screen reads it.
 */
const keys = () =>
  backendClient
    .from('api_keys')
    .select(
      'id, name, key_prefix, workspace_id, is_active, revoked_at, expires_at, last_used_at, created_at, workspace:workspaces(name)',
    )

export const keysPageQuery = (state: ListState) =>
  listPageQuery('api-keys', 'platform', state, () => {
    let found = ofStatus(keys(), state.filters.status?.[0])
    const words = buildSearchFilter(state.search, { columns: ['name', 'key_prefix'] })
    // Without a usable search there is no filter to add, and the rows stay narrowed by status
    // alone.
    if (words) found = found.or(words)
    return inOrder(found, state.sort)
  })

export type ListedKey = AnswerOf<typeof keysPageQuery>['data'][number]

/**
 * With head set, the answer carries only the exact count and no rows.
 */
const countOnly = () => backendClient.from('api_keys').select('id', { count: 'exact', head: true })

/** How many keys there are; what cannot be counted reads as 0. */
export const keyStatsQuery = queryOptions({
  queryKey: ['api-keys-stats'],
  queryFn: async ({ signal }) => {
    // Used today means the last 24 hours, not the calendar day: at 09:00 it reaches back to 09:00
    // yesterday.
    const lately = new Date(Date.now() - day).toISOString()
    const counts = await Promise.all([
      countOnly().abortSignal(signal),
      countOnly().eq('is_active', true).is('revoked_at', null).abortSignal(signal),
      countOnly().not('revoked_at', 'is', null).abortSignal(signal),
      countOnly().gte('last_used_at', lately).abortSignal(signal),
      countOnly().lt('expires_at', new Date().toISOString()).abortSignal(signal),
    ])
    // The names are matched by position, so their order must follow that of the requests above. An
    // unsuccessful count arrives as null and becomes 0 without spoiling the other four.
    const [total = 0, active = 0, revoked = 0, usedToday = 0, expired = 0] = counts.map(({ count }) => count ?? 0)
    return { total, active, revoked, usedToday, expired }
  },
})
