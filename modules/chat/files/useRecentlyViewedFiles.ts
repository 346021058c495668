import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { fetchRecentViews, recordView as storeView } from './filesData'

/** What the person has opened last, and how a further view is added. */
export function useRecentlyViewedFiles(isWanted = true) {
  const queryClient = useQueryClient()
  const queryKey = ['recently-viewed-files', useUserId()]
  const query = useQuery({ queryKey, queryFn: fetchRecentViews, enabled: isWanted })
  return {
    ...query,
    recordView: async (fileId: string, messageId: string) => {
      try {
        await storeView(fileId, messageId)
        await queryClient.invalidateQueries({ queryKey })
      } catch {
        // Nobody waits for it.
      }
    },
  }
}
