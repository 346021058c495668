import type { LoaderFunctionArgs, RouteObject } from 'react-router'
import { loadWithRetry } from '~/packages/core/boot/loadWithRetry'
import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { RouteErrorBoundary } from '~/shared/errors/RouteErrorBoundary'
import { RouteLoadError } from '~/shared/errors/RouteLoadError'
import type { Feature, FeatureRoute, Screen } from '~/shared/nav/feature'
import { queryClient } from './queryClient'

export type RouteHandle = Pick<FeatureRoute, 'staysOpen'>

/** Loads the screen before its address is shown. A route's own `lazy` would keep a failure for as long as the page lives. */
function screenRoute({ path, screen, staysOpen }: FeatureRoute): RouteObject {
  let Screen: Screen | undefined
  return {
    path,
    handle: { staysOpen } satisfies RouteHandle,
    loader: async ({ request }: LoaderFunctionArgs) => {
      Screen ??= await loadWithRetry(screen, () => request.url)
      const workspaceId = getCurrentWorkspaceId()
      if (workspaceId) Screen.readFirst?.(queryClient, workspaceId, new URL(request.url).searchParams)
      return null
    },
    shouldRevalidate: () => false,
    Component: () => <RouteErrorBoundary fallbackRoute="/home">{Screen && <Screen />}</RouteErrorBoundary>,
    errorElement: <RouteLoadError fallbackRoute="/home" />,
  }
}

/** Where a page stands: open to everyone, inside the frame, or filling the window with a frame of its own. */
export type PagePlace = 'public' | 'frame' | 'own frame' | 'own frame, also for guests'

function placeOf({ isPublic, hasOwnFrame, admitsGuests }: FeatureRoute): PagePlace {
  if (isPublic) return 'public'
  if (!hasOwnFrame) return 'frame'
  return admitsGuests ? 'own frame, also for guests' : 'own frame'
}

export function routesOf({ routes = [] }: Feature, place: PagePlace): RouteObject[] {
  return routes.filter((route) => placeOf(route) === place).map(screenRoute)
}
