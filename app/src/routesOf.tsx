import type { LoaderFunctionArgs, RouteObject } from 'react-router'
import { loadWithRetry } from '~/packages/core/boot/loadWithRetry'
import { textsOfPage } from '~/packages/core/languages/loadLanguage'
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
      const [loaded] = await Promise.all([Screen ?? loadWithRetry(screen, () => request.url), textsOfPage(path)])
      Screen = loaded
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
export const pagePlaces = ['public', 'frame', 'own frame', 'own frame, also for guests'] as const
export type PagePlace = (typeof pagePlaces)[number]

function placeOf({ isPublic, hasOwnFrame, admitsGuests }: FeatureRoute): PagePlace {
  if (isPublic) return 'public'
  if (!hasOwnFrame) return 'frame'
  return admitsGuests ? 'own frame, also for guests' : 'own frame'
}

/** The first name in an address, with which those of related pages begin. */
export const startOf = (pathname: string): string => pathname.split('/')[1] ?? ''

export function routesOf({ routes = [] }: Feature, place: PagePlace, start?: string): RouteObject[] {
  const isWanted = (path: string) => start === undefined || startOf(path) === start
  return routes.filter((route) => placeOf(route) === place && isWanted(route.path)).map(screenRoute)
}
