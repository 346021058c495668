/*
 * Reads the regions, their counts and the function matrix from the backend. The three query keys
 * share their first part, so invalidating that part reaches them all. The matrix is the one that
 * is reshaped, from a row per function and region to an entry per function.
 */
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import type { Cell } from './regions'

/**
 * The own region comes first, the others follow by code.
 */
export const regionsQuery = () =>
  backendQuery(['platform-regions'], () =>
    backendClient.from('platform_regions').select().order('is_own', { ascending: false }).order('code'),
  )
export type Region = AnswerOf<typeof regionsQuery>[number]

export const regionStatusQuery = backendQuery(['platform-regions', 'status'], () => backendClient.rpc('region_status'))

/** By function, what each region has of it. */
export const regionMatrixQuery = queryOptions({
  queryKey: ['platform-regions', 'matrix'],
  queryFn: async ({ signal }) => {
    const rows = await fetchAllRows(() =>
      backendClient
        .from('edge_function_regions')
        .select('function_slug, region, is_deployed, matches_canonical')
        .order('function_slug')
        .order('region')
        .abortSignal(signal),
    )
    // A Map keeps the order of insertion, so the functions stay sorted by slug as they were read.
    // Rows for a in eu, a in us and b in eu give a two cells and b one; a region without a row has
    // no key.
    const functions = new Map<string, Record<string, Cell>>()
    for (const { function_slug, region, ...cell } of rows)
      functions.set(function_slug, { ...functions.get(function_slug), [region]: cell })
    return Array.from(functions, ([id, cells]) => ({ id, cells }))
  },
})
