import { createBrowserRouter, createPath, Outlet, redirect, type RouteObject } from 'react-router'
import { loadWithRetry } from '~/packages/core/boot/loadWithRetry'
import { RouteLoadError } from '~/shared/errors/RouteLoadError'
import type { Feature } from '~/shared/nav/feature'
import { FirstPageLoading } from './FirstPageLoading'
import { startAddress } from './landing/landing'
import { routesOf } from './routesOf'

const signIn = import.meta.glob<{ default: Feature }>('../../modules/auth/**/feature.tsx', { eager: true })

const frontDoor: RouteObject[] = Object.values(signIn).flatMap((file) => routesOf(file.default, 'public'))

const root: RouteObject = {
  id: 'root',
  Component: Outlet,
  HydrateFallback: FirstPageLoading,
  errorElement: <RouteLoadError />,
  children: [{ path: '/', loader: () => redirect(startAddress()) }, ...frontDoor],
}

/** The sign-in pages come with the first script. All other pages and the frame arrive when one of them is opened. */
export const router = createBrowserRouter([root], {
  async patchRoutesOnNavigation({ patch }) {
    const { workspaceRoutes } = await loadWithRetry(() => import('./workspaceRoutes'), addressToShow)
    patch('root', workspaceRoutes)
  },
})

function addressToShow(): string {
  const { navigation, location } = router.state
  return createPath(navigation.location ?? location)
}
