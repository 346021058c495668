import { Outlet, redirect, type RouteObject } from 'react-router'
import { SecondFactorGate } from '~/modules/auth/services/SecondFactorGate'
import { supplyStreamIteration } from '~/packages/core/boot/streamIteration'
import { installClipboardFallback } from '~/packages/core/clipboard/installClipboardFallback'
import { hasLikelySession } from '~/packages/core/identity/hasLikelySession'
import { SignedIn } from '~/packages/core/identity/SignedIn'
import { signInAddress } from '~/packages/core/identity/signInAddress'
import { backendClient } from '~/packages/db/backendClient'
import { PageGuard } from '~/shared/guards/PageGuard'
import type { Feature } from '~/shared/nav/feature'
import { FeatureContext, offersOf } from '~/shared/nav/featureContext'
import { Companions } from '~/shared/shell/Companions'
import { Shell } from '~/shared/shell/Shell'
import { KitProvider } from '~/shared/ui/KitProvider'
import { Connection } from './Connection'
import { noteArrival } from './landing/landing'
import { WorkspaceHostRedirect } from './landing/WorkspaceHostRedirect'
import { routesOf, type PagePlace } from './routesOf'
import { UnknownPage } from './UnknownPage'
import { WorkspaceGate } from './WorkspaceGate'

installClipboardFallback()
supplyStreamIteration()

const files = import.meta.glob<{ default: Feature }>(
  ['../../modules/**/feature.tsx', './**/feature.tsx', '!../../modules/auth/**'],
  { eager: true },
)
const features = Object.values(files).map((file) => file.default)
const offers = offersOf(features)

/** Reads only what the browser holds, so that pages open at once, also while the server is away. */
async function requireSignIn({ request }: { request: Request }) {
  noteArrival(new URL(request.url).pathname)
  if (hasLikelySession()) return null
  const isArriving = location.hash.includes('access_token=')
  if (isArriving && (await backendClient.auth.getSession()).data.session) return null
  throw redirect(signInAddress(new URL(request.url)))
}

const pagesIn = (place: PagePlace) => features.flatMap((feature) => routesOf(feature, place))

const pages: RouteObject[] = [
  {
    loader: requireSignIn,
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
        element: <Shell />,
        children: [
          {
            element: <WorkspaceGate />,
            children: [
              { element: <PageGuard />, children: [...pagesIn('frame'), { path: '*', element: <UnknownPage /> }] },
            ],
          },
        ],
      },
      { element: <WorkspaceGate />, children: pagesIn('own frame') },
      { element: <WorkspaceGate admitsGuests />, children: pagesIn('own frame, also for guests') },
    ],
  },
  ...pagesIn('public'),
]

export const workspaceRoutes: RouteObject[] = [
  {
    element: (
      <KitProvider>
        <FeatureContext value={offers}>
          <Outlet />
        </FeatureContext>
      </KitProvider>
    ),
    children: pages,
  },
]
