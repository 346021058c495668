import { createBrowserRouter, type RouteObject } from 'react-router'
import type { Feature } from '~/shared/nav/feature'
import { FirstPageLoading } from './FirstPageLoading'
import { routesOf } from './routesOf'

const signIn = import.meta.glob<{ default: Feature }>('../../modules/auth/**/feature.tsx', { eager: true })

const frontDoor: RouteObject[] = Object.values(signIn).flatMap((file) => routesOf(file.default, true))

/** The sign-in pages come with the first script. All other pages and the frame arrive when one of them is opened. */
export const router = createBrowserRouter([{ id: 'root', HydrateFallback: FirstPageLoading, children: frontDoor }], {
  async patchRoutesOnNavigation({ patch }) {
    const { workspaceRoutes } = await import('./workspaceRoutes')
    patch('root', workspaceRoutes)
  },
})
