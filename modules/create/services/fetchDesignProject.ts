import type { Design } from '~/shared/drawing/stored/design'
import { loadWithRegionFallback, readDesign } from '~/modules/create/services/store/loadDesign'
import { requestDesign } from '~/modules/create/services/store/prefetchDesign'

/** A project of any kind with its content as its editor stored it; null when this person can open none. */
export async function fetchDesignProject(id: string): Promise<Design | null> {
  const found = await loadWithRegionFallback(async (region) => readDesign(await requestDesign(id, { region })))
  return found?.result ?? null
}
