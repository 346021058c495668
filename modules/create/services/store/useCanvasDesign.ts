import { useQuery } from '@tanstack/react-query'
import { getOmnarSession } from '~/packages/db/sessionStore'
import type { DesignLoadResult } from '~/shared/drawing/stored/design'
import type { ExternalAccess } from '~/shared/editor/store/externalAccess'
import { loadDesignByAccessToken, loadDesignBySession, loadWithRegionFallback } from './loadDesign'
import { patchProject } from '~/shared/editor/store/patchProject'
import { takePrefetchedDesign } from './prefetchDesign'

export type OpenedDesign = DesignLoadResult & {
  /** Where the design was found, for the requests that follow; absent where the usual region has it. */
  region?: string
}

type Opening = {
  workspaceId?: string | null
  externalAccess?: ExternalAccess
  signal?: AbortSignal
  /** Only looked at, as for a picture: it does not count as used. */
  isGlance?: boolean
}

/** Reads a design for the editor; null when there is none that this person may open. A lost connection throws. */
export async function loadDesign(designId: string, opening: Opening = {}): Promise<OpenedDesign | null> {
  const { workspaceId, externalAccess, signal, isGlance } = opening
  if (externalAccess) {
    const load = (region?: string) => loadDesignByAccessToken(externalAccess.accessToken, designId, region)
    return openedDesign(await loadWithRegionFallback(load))
  }
  const userId = getOmnarSession()?.user_id
  if (!userId) return null
  const early = await takePrefetchedDesign(designId, userId)
  let prefetched = early?.data
  if (prefetched && !isGlance)
    void patchProject({ id: designId, action: 'open' }, { workspaceId }).catch(() => undefined)
  const load = (region?: string) => {
    const loading = loadDesignBySession(designId, { workspaceId, region, prefetched, signal, isGlance })
    prefetched = undefined
    return loading
  }
  return openedDesign(await loadWithRegionFallback(load, early?.region || undefined))
}

const openedDesign = (found: { result: DesignLoadResult; region?: string } | null): OpenedDesign | null =>
  found && { ...found.result, region: found.region }

/**
 * The stored design that an editor or a viewer opens. It is read once each time: from then on the editor knows better
 * than the store.
 */
export function useCanvasDesign(designId: string, opening: Omit<Opening, 'signal' | 'isGlance'> = {}) {
  const { workspaceId, externalAccess } = opening
  return useQuery({
    queryKey: ['canvas-design', designId, externalAccess?.accessToken ?? ''],
    queryFn: ({ signal }) => loadDesign(designId, { workspaceId, externalAccess, signal }),
    enabled: designId !== '',
    staleTime: 'static',
    gcTime: 0,
  })
}
