import {
  createBrowserRouter,
  createPath,
  matchPath,
  Outlet,
  redirect,
  redirectDocument,
  type RouteObject,
} from 'react-router'
import { askForFiles } from '~/packages/core/boot/askForFiles'
import { loadWithRetry } from '~/packages/core/boot/loadWithRetry'
import { RouteLoadError } from '~/shared/errors/RouteLoadError'
import type { Feature } from '~/shared/nav/feature'
import { followPages } from './followPages'
import { routeStandaloneAppWindow } from './installed/standaloneWindow'
import { siteHome, startAddress } from './landing/landing'
import { routesOf, startOf } from './routesOf'

const files = import.meta.glob<{ default: Feature }>('../../modules/auth/**/feature.tsx', { eager: true })

const frontDoor: RouteObject[] = [
  ...Object.values(files).flatMap((file) => routesOf(file.default, 'public')),
  // Pages for people outside and the website have documents of their own.
  ...['/p/*', '/meet/*', '/watch/*', '/order/*', '/book/*', '/queue/*', siteHome].map((path) => ({
    path,
    loader: ({ request }: { request: Request }) => redirectDocument(request.url),
  })),
]

const root: RouteObject = {
  id: 'root',
  Component: Outlet,
  errorElement: <RouteLoadError />,
  children: [{ path: '/', loader: () => redirect(startAddress()) }, ...frontDoor],
}

// The router reads the address as soon as it is made.
routeStandaloneAppWindow()

/** The router goes through all that it knows for each address: it learns of pages when one that begins like them is opened. */
const known = new Set<string>()

/** These pages come with the first script, or each with its own. All other pages and the frame arrive when one of them is opened. */
export const router = createBrowserRouter([root], {
  async patchRoutesOnNavigation({ patch, path: pathname, signal }) {
    const start = startOf(pathname)
    // Asked also about an address that fits already but has a part of its own, as the secret of a link or the id of a
    // project. Waiting for anything then would draw the page twice for each filter.
    if (known.has(start) || frontDoor.some(({ path }) => path && matchPath(path, pathname))) return
    const { workspaceRoutes, pagesBelow } = await loadWithRetry(() => import('./workspaceRoutes'), addressToShow)
    const below = await pagesBelow(start)
    // Whoever went on meanwhile adds nothing.
    if (signal.aborted || known.has(start)) return
    if (known.size === 0) patch('root', workspaceRoutes)
    for (const [place, pages] of below) if (pages.length > 0) patch(place, pages)
    known.add(start)
  },
})

followPages(router)

let nextPath: string | undefined
router.subscribe(({ navigation }) => {
  const path = navigation.location?.pathname
  if (path && path !== nextPath) askForFiles(path)
  nextPath = path
})

/** Settled as soon as the first page can be drawn whole. Until then the page document shows what is coming. */
export const firstPage = new Promise<void>((resolve) => {
  if (router.state.initialized) resolve()
  else router.subscribe(({ initialized }) => initialized && resolve())
})

function addressToShow(): string {
  const { navigation, location } = router.state
  return createPath(navigation.location ?? location)
}
