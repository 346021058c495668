import type { RouteObject } from 'react-router'
import type { Feature } from '~/shared/nav/feature'

export function routesOf({ routes = [] }: Feature): RouteObject[] {
  return routes.map(({ path, screen }) => ({ path, lazy: async () => ({ Component: await screen() }) }))
}
