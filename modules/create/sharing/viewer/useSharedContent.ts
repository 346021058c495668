import { useQuery } from '@tanstack/react-query'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { buildPresenterScreens } from '~/modules/create/services/visitors/sharedDesign'
import { resolveSharedAssets } from '~/modules/create/services/visitors/sharedDesignData'
import type { OpenShare } from '~/shared/sharing/openShare'

/** Addresses of files are good for four hours. */
const renewal = 2 * 3600_000
const nothing: { pages: DesignPage[]; urls: Record<string, string> } = { pages: [], urls: {} }

/** The pages of an opened design, and the screens that they are shown as. */
export function useSharedContent({ design, access }: OpenShare) {
  const content = useQuery({
    queryKey: ['shared-design-content', access],
    queryFn: ({ signal }) => resolveSharedAssets(design, access, signal),
    staleTime: renewal,
    refetchInterval: renewal,
  })
  const { pages, urls } = content.data ?? nothing
  return { pages, urls, screens: buildPresenterScreens(pages), error: content.error, readAgain: content.refetch }
}
