import type { Design } from '~/shared/drawing/stored/design'
import { loadWithRegionFallback, readDesign } from '~/modules/create/services/store/loadDesign'
import { requestDesign } from '~/modules/create/services/store/prefetchDesign'

/** A project of any kind with its content as its editor stored it; null when this person can open none. At a glance it does not count as used. */
export async function fetchDesignProject(
  id: string,
  isGlance = false,
  read?: Parameters<typeof readDesign>[1],
): Promise<Design | null> {
  const found = await loadWithRegionFallback(async (region) =>
    readDesign(await requestDesign(id, { region, isGlance }), read),
  )
  return found?.result ?? null
}
