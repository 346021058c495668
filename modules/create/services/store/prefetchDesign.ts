import { omnarFetch } from '~/packages/db/omnarFetch'
import { getRoutingRegion } from '~/packages/db/routingRegion'
import { getOmnarSession } from '~/packages/db/sessionStore'
import type { Design } from '~/shared/drawing/stored/design'
import { designHeaders, designPath } from './designRequest'

/** Long enough for the editor to arrive, too short for a colleague's next save. */
const timeToLive = 10_000

type Prefetch = { userId: string; region: string; createdAt: number; promise: Promise<Design | null> }

const prefetches = new Map<string, Prefetch>()

export type DesignRequest = {
  workspaceId?: string | null
  region?: string
  signal?: AbortSignal
  /** Nobody opens the design: it does not count as used. */
  isGlance?: boolean
}

/** Asks for one design, with its content. */
export function requestDesign(designId: string, request: DesignRequest): Promise<Response> {
  const { workspaceId, region, signal, isGlance } = request
  return omnarFetch(designPath(designId, isGlance), {
    method: 'GET',
    tenantId: workspaceId ?? undefined,
    headers: designHeaders,
    region,
    signal,
  })
}

/** Sends the first request as soon as a design may open. The editor then takes the answer, and tells that it is used. */
export function prefetchDesign(designId: string, { workspaceId }: { workspaceId?: string } = {}): void {
  const userId = getOmnarSession()?.user_id
  const known = prefetches.get(designId)
  const isFresh = known?.userId === userId && Date.now() - (known?.createdAt ?? 0) < timeToLive
  if (!designId || !userId || isFresh) return
  const promise = requestDesign(designId, { workspaceId, isGlance: true })
    .then((answer) => (answer.ok ? answer.json() : null))
    .catch(() => null)
  prefetches.set(designId, { userId, region: getRoutingRegion(), createdAt: Date.now(), promise })
}

/** A design that was just made: its editor takes it from here, and need not ask for it. */
export function keepMadeDesign(design: Design): void {
  const userId = getOmnarSession()?.user_id
  if (!userId) return
  const promise = Promise.resolve(design)
  prefetches.set(design.id, { userId, region: getRoutingRegion(), createdAt: Date.now(), promise })
}

/** An answer is given once: read a second time it would be older than what was saved meanwhile. */
export async function takePrefetchedDesign(
  designId: string,
  userId: string,
): Promise<{ data: Design | null; region: string } | undefined> {
  const found = prefetches.get(designId)
  prefetches.delete(designId)
  if (!found || found.userId !== userId || Date.now() - found.createdAt >= timeToLive) return undefined
  return { data: await found.promise, region: found.region }
}

/** After a save, so that nobody opens what stood there before it. */
export function forgetPrefetchedDesign(designId: string): void {
  prefetches.delete(designId)
}
