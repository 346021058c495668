import { Outlet, redirect, redirectDocument, type RouteObject, type ShouldRevalidateFunctionArgs } from 'react-router'
import features from 'virtual:features/start'
import { SecondFactorGate } from '~/modules/auth/services/SecondFactorGate'
import { supplyStreamIteration } from '~/packages/core/boot/streamIteration'
import { loadWithRetry } from '~/packages/core/boot/loadWithRetry'
import { installClipboardFallback } from '~/packages/core/clipboard/installClipboardFallback'
import { hasLikelySession } from '~/packages/core/identity/hasLikelySession'
import { SignedIn } from '~/packages/core/identity/SignedIn'
import { signInAddress } from '~/packages/core/identity/signInAddress'
import { backendClient } from '~/packages/db/backendClient'
import { firstQuiet } from '~/packages/db/firstQuiet'
import { operatorStarts } from '~/shared/nav/places'
import { PageGuard } from '~/shared/guards/PageGuard'
import { Companions } from '~/shared/shell/Companions'
import { Shell } from '~/shared/shell/Shell'
import { KitProvider } from '~/shared/ui/KitProvider'
import { Connection } from './Connection'
import { FlavorGate } from './edition/FlavorGate'
import { completePanel } from './features/arrivingOffers'
import { FeatureProvider } from './features/FeatureProvider'
import { KeptPages } from './KeptPages'
import { noteArrival } from './landing/landing'
import { visitorAddress } from './landing/visitorAddress'
import { WorkspaceHostRedirect } from './landing/WorkspaceHostRedirect'
import { pagePlaces, routesOf, type PagePlace } from './routesOf'
import { SigningOut } from './SigningOut'
import { UnknownPage } from './UnknownPage'
import { WorkspaceGate } from './WorkspaceGate'

installClipboardFallback()
supplyStreamIteration()
firstQuiet()
  .then(() => import('./followLinks'))
  .catch(() => undefined)

/** Reads only what the browser holds, so that pages open at once, also while the server is away. */
async function requireSignIn({ request }: { request: Request }) {
  const { pathname } = new URL(request.url)
  noteArrival(pathname)
  if (hasLikelySession()) return null
  const isArriving = location.hash.includes('access_token=')
  if (isArriving && (await backendClient.auth.getSession()).data.session) return null
  const open = visitorAddress(pathname)
  throw open ? redirectDocument(open) : redirect(signInAddress(new URL(request.url)))
}

/** The panel stands whole with the first page, whose code arrives meanwhile. */
const requirePanel = ({ request }: { request: Request }) => completePanel(new URL(request.url).pathname)

/** A filter changes only what follows the path: asked again, it would draw every page twice. */
const shouldRevalidate = ({ currentUrl, nextUrl }: ShouldRevalidateFunctionArgs) =>
  currentUrl.pathname !== nextUrl.pathname

const signedIn: RouteObject = {
  loader: requireSignIn,
  shouldRevalidate,
  element: (
    <SignedIn>
      <SecondFactorGate>
        <Connection />
        <WorkspaceHostRedirect>
          <Companions />
        </WorkspaceHostRedirect>
      </SecondFactorGate>
    </SignedIn>
  ),
  children: [
    {
      loader: requirePanel,
      shouldRevalidate,
      element: <Shell />,
      children: [
        {
          element: <WorkspaceGate />,
          children: [
            {
              element: <KeptPages />,
              children: [{ id: 'frame', element: <PageGuard />, children: [{ path: '*', element: <UnknownPage /> }] }],
            },
          ],
        },
      ],
    },
    { id: 'own frame', element: <WorkspaceGate />, children: [] },
    { id: 'own frame, also for guests', element: <WorkspaceGate admitsGuests />, children: [] },
  ],
}

/** What stands around the pages of a workspace. Each place of pages has its route. */
export const workspaceRoutes: RouteObject[] = [
  {
    id: 'public',
    element: (
      <KitProvider>
        <FeatureProvider>
          <FlavorGate />
          <SigningOut />
          <Outlet />
        </FeatureProvider>
      </KitProvider>
    ),
    children: [signedIn],
  },
]

/** The pages whose addresses begin alike, by their place. */
export async function pagesBelow(start: string): Promise<[place: PagePlace, pages: RouteObject[]][]> {
  const own = operatorStarts.includes(start)
    ? await loadWithRetry(() => import('virtual:features/operators'))
    : undefined
  const all = [...features, ...(own?.default ?? [])]
  return pagePlaces.map((place) => [place, all.flatMap((feature) => routesOf(feature, place, start))])
}
