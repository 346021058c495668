/*
 * Loads the companion apps, meaning registry rows that have a master_slug, and joins each with its
 * progress from a database function. Both requests run side by side and are matched by slug in the
 * browser.
 */
import { queryOptions } from '@tanstack/react-query'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'

/**
 * In milliseconds, so the list stays fresh for 5 × 60,000 = 300,000, five minutes.
 */
const minute = 60_000

/** The companion apps in the order of their category, with how far each is. */
export const companionsQuery = queryOptions({
  queryKey: ['companion-apps'],
  queryFn: async ({ signal }) => {
    const apps = backendClient
      .from('app_registry')
      .select('id, name, description, category, supabase_project_id, master_slug')
      .not('master_slug', 'is', null)
      .neq('master_slug', '')
    // If either request fails, the whole query fails; apps are not shown without their progress.
    const [{ data }, steps] = await Promise.all([
      apps.order('category').order('name').abortSignal(signal).throwOnError(),
      backendClient.rpc('companion_steps').abortSignal(signal).throwOnError(),
    ])
    // The database has sorted already, so apps renamed to 'Unknown' here stay where their empty
    // category was placed, not under U. An app without a matching entry gets steps undefined.
    return data.map(({ master_slug, category, ...app }) => ({
      ...app,
      slug: master_slug ?? '',
      category: category || 'Unknown',
      steps: steps.data.find(({ slug }) => slug === master_slug),
    }))
  },
  staleTime: 5 * minute,
  gcTime: 30 * minute,
})
export type CompanionApp = NonNullable<AnswerOf<() => typeof companionsQuery>>[number]
