import { useQuery } from '@tanstack/react-query'
import features from 'virtual:features/visitors'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { buildPresenterScreens } from '~/modules/create/services/visitors/sharedDesign'
import { readSharedContent, resolveSharedAssets } from '~/modules/create/services/visitors/sharedDesignData'
import type { MadePages } from '~/shared/nav/feature'
import type { OpenShare } from '~/shared/sharing/openShare'

/** Addresses of files are good for four hours. */
const renewal = 2 * 3600_000
type Content = { pages: DesignPage[]; urls: Record<string, string>; file?: MadePages['file'] }
const nothing: Content = { pages: [], urls: {} }

async function readContent({ design, access }: OpenShare, signal: AbortSignal): Promise<Content> {
  const shown = features
    .flatMap(({ projects = [] }) => projects)
    .find(({ kinds }) => kinds.includes(design.kind))?.shown
  if (typeof shown !== 'object') return resolveSharedAssets(design, access, signal)
  const [makePages, stored] = await Promise.all([shown.pages(), readSharedContent(design, access, signal)])
  return { urls: {}, ...(await makePages(stored, design)) }
}

/** The pages of an opened design, and the screens that they are shown as. */
export function useSharedContent(share: OpenShare) {
  const content = useQuery({
    queryKey: ['shared-design-content', share.access],
    queryFn: ({ signal }) => readContent(share, signal),
    staleTime: renewal,
    refetchInterval: renewal,
  })
  const { pages, urls, file } = content.data ?? nothing
  return { pages, urls, file, screens: buildPresenterScreens(pages), error: content.error, readAgain: content.refetch }
}
