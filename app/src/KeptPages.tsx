import { Activity, use, useState, type ReactNode } from 'react'
import { createPath, Navigate, UNSAFE_LocationContext as LocationContext, useMatches, useOutlet } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { RouteHandle } from './routesOf'

type Kept = { page: ReactNode; place: React.ContextType<typeof LocationContext>; workspaceId: string }

/**
 * Shows the page at the address. One that stays open waits out of sight while the person is elsewhere, without its
 * effects, and stands as it was left when they return.
 */
export function KeptPages() {
  const page = useOutlet()
  const place = use(LocationContext)
  const workspaceId = useWorkspaceId()
  const { staysOpen: start } = (useMatches().at(-1)?.handle ?? {}) as RouteHandle
  const [kept, keep] = useState<Kept>()
  const [isAway, setAway] = useState(false)
  const isKnown = kept?.workspaceId === workspaceId
  // The way in leads back to where one was.
  const isReturning = isKnown && isAway && createPath(place.location) === start
  if (start && !isReturning && (!isKnown || kept.place !== place)) {
    keep({ page, place, workspaceId })
    setAway(false)
  }
  if (!start && !isAway) setAway(true)
  return (
    <>
      {!start && page}
      {isReturning && <Navigate to={kept.place.location} replace />}
      {isKnown && (
        <Activity mode={start ? 'visible' : 'hidden'}>
          <LocationContext value={kept.place}>{kept.page}</LocationContext>
        </Activity>
      )}
    </>
  )
}
