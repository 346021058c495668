import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** What the platform has announced as new, the latest first. For whom each is says `filterAnnouncements`. */
export function whatsNewQuery() {
  return queryOptions({
    queryKey: ['whats-new'],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('platform_announcements')
        .select()
        .eq('type', 'feature')
        .not('is_draft', 'is', true)
        .not('is_preview', 'is', true)
        .lte('starts_at', new Date().toISOString())
        .order('starts_at', { ascending: false })
        .limit(30)
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    staleTime: 10 * 60_000,
  })
}
