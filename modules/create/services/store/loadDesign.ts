import { cacheLegacySvgPages } from '~/shared/drawing/stored/legacySvgPages'
import { normalizeBackendError } from '~/packages/db/backendError'
import { dataRegions, getRoutingRegion } from '~/packages/db/routingRegion'
import { contentOf, type Design, type DesignLoadResult, metadataOf } from '~/shared/drawing/stored/design'
import { openDrawings } from '~/shared/drawing/stored/openDrawings'
import { fetchByAccess } from '~/shared/editor/store/externalAccess'
import { pagesOf } from '~/shared/drawing/stored/pagesOf'
import { persistMaterializedPages } from './persistMaterializedPages'
import { type DesignRequest, requestDesign } from './prefetchDesign'

/** Null when the region does not have the design at all. Any other failure throws: it says nothing about other regions. */
type Loader<Result> = (region: string | undefined) => Promise<Result | null>

/** Looks for a design where it is expected, then in the other regions that hold data. */
export async function loadWithRegionFallback<Result>(
  load: Loader<Result>,
  first?: string,
): Promise<{ result: Result; region?: string } | null> {
  const result = await load(first)
  if (result) return { result, region: first }
  const tried = first || getRoutingRegion() || dataRegions[0]?.id
  for (const { id } of dataRegions.filter((region) => region.id !== tried)) {
    console.warn(`[useCanvasDesign] Definitive 404 — retrying design load in region "${id}"`)
    const found = await load(id)
    if (found) return { result: found, region: id }
  }
  return null
}

async function loaded(design: Design | null): Promise<DesignLoadResult | null> {
  if (!design) return null
  cacheLegacySvgPages(design.id, contentOf(design))
  const [stored, metadata] = [pagesOf(design), metadataOf(contentOf(design))]
  const pages = await openDrawings(stored, metadata)
  // Of templates, and of what follows one, as long as the drawing is all that there is.
  const isRuled = !!design.book_type && design.can_edit && !design.current_version
  if (pages !== stored && isRuled) persistMaterializedPages(design.id, pages, metadata)
  return { design, pages }
}

/** What `projects-api` answered about one design; null where it has none. An editor of what is large may `read` it in its own way. */
export async function readDesign(
  answer: Response,
  read?: (answer: Response) => Promise<Design>,
): Promise<Design | null> {
  if (answer.status === 404) return null
  if (answer.ok && read) return read(answer)
  const told = await answer.json()
  if (!answer.ok) throw normalizeBackendError({ ...told, status: answer.status })
  return told
}

type SessionLoad = DesignRequest & { prefetched?: Design | null }

/** As the signed-in person. What was prefetched needs no second request. */
export async function loadDesignBySession(designId: string, { prefetched, ...request }: SessionLoad) {
  return loaded(prefetched ?? (await readDesign(await requestDesign(designId, request))))
}

/** As somebody from outside, whose token opens this one design. */
export async function loadDesignByAccessToken(accessToken: string, designId: string, region?: string) {
  const path = `projects-api?id=${encodeURIComponent(designId)}`
  return loaded(await readDesign(await fetchByAccess(accessToken, path, {}, region)))
}
