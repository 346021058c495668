import type { ComponentType } from 'react'
import type { LoaderFunctionArgs, RouteObject } from 'react-router'
import { loadWithRetry } from '~/packages/core/boot/loadWithRetry'
import { RouteErrorBoundary } from '~/shared/errors/RouteErrorBoundary'
import { RouteLoadError } from '~/shared/errors/RouteLoadError'
import type { Feature, FeatureRoute } from '~/shared/nav/feature'

/** Loads the screen before its address is shown. A route's own `lazy` would keep a failure for as long as the page lives. */
function screenRoute({ path, screen }: FeatureRoute): RouteObject {
  let Screen: ComponentType | undefined
  return {
    path,
    loader: async ({ request }: LoaderFunctionArgs) => {
      Screen ??= await loadWithRetry(screen, () => request.url)
      return null
    },
    shouldRevalidate: () => false,
    Component: () => <RouteErrorBoundary fallbackRoute="/home">{Screen && <Screen />}</RouteErrorBoundary>,
    errorElement: <RouteLoadError fallbackRoute="/home" />,
  }
}

/** The feature's public routes, or those that stand inside the frame. */
export function routesOf({ routes = [] }: Feature, isPublic: boolean): RouteObject[] {
  return routes.filter((route) => (route.isPublic ?? false) === isPublic).map(screenRoute)
}
