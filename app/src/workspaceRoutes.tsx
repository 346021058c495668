import { redirect, type RouteObject } from 'react-router'
import { backendClient } from '~/packages/db/backendClient'
import type { Feature } from '~/shared/nav/feature'
import { Shell } from '~/shared/shell/Shell'
import { routesOf } from './routesOf'

const files = import.meta.glob<{ default: Feature }>(
  ['../../modules/**/feature.tsx', './**/feature.tsx', '!../../modules/auth/**'],
  { eager: true },
)
const features = Object.values(files).map((file) => file.default)
const navigation = features.flatMap((feature) => feature.navigation ?? []).sort((a, b) => a.order - b.order)

async function requireSession({ request }: { request: Request }) {
  const { data } = await backendClient.auth.getSession()
  if (data.session) return null
  const { pathname, search } = new URL(request.url)
  throw redirect(`/auth/login?redirect=${encodeURIComponent(pathname + search)}`)
}

export const workspaceRoutes: RouteObject[] = [
  { path: '/', loader: () => redirect('/home') },
  {
    loader: requireSession,
    element: <Shell navigation={navigation} />,
    children: features.flatMap((feature) => routesOf(feature, false)),
  },
  ...features.flatMap((feature) => routesOf(feature, true)),
]
