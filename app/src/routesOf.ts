import type { RouteObject } from 'react-router'
import type { Feature } from '~/shared/nav/feature'

/** The feature's public routes, or those that stand inside the frame. */
export function routesOf({ routes = [] }: Feature, isPublic: boolean): RouteObject[] {
  return routes
    .filter((route) => (route.isPublic ?? false) === isPublic)
    .map(({ path, screen }) => ({ path, lazy: async () => ({ Component: await screen() }) }))
}
