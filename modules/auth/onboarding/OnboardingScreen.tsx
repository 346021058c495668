/*
 * Sorts everybody who arrives by what they have. Visitors get the welcome screen, and signed-in
 * people pass the second factor before Beginning asks for their memberships, shared projects and
 * ways in. Members are sent on, guests go to what was shared with them, and the rest see who knows
 * them or start the wizard. The order of these checks matters, because each relies on the earlier
 * ones having failed.
 */
import type { User } from '@supabase/supabase-js'
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { Navigate, useSearchParams } from 'react-router'
import { SigningOutScreen } from '~/modules/auth/services/frame/SigningOutScreen'
import { FlowProvider } from '~/modules/auth/services/flows/FlowProvider'
import { SecondFactorGate } from '~/modules/auth/services/SecondFactorGate'
import { useAuth } from '~/modules/auth/services/useAuth'
import { hasWorkspace, placeWithoutWorkspace } from '~/modules/auth/services/signIn/nextStep'
import { onboardingPath, resolvePostAuthPath } from '~/modules/auth/services/signIn/postAuthPath'
import { isLoggingOut } from '~/packages/core/identity/signOut'
import { KnownWorkspaces } from './KnownWorkspaces'
import { isWaiting, waysInQuery } from '~/modules/auth/services/joining/waysInData'
import { sharedProjectsQuery } from '~/modules/auth/services/joining/sharedProjects'
import { WelcomeScreen } from './WelcomeScreen'
import { WorkspaceWizard } from './WorkspaceWizard'

/** Where everybody begins: visitors sign in or up, whoever has a workspace goes on, and the others start one. */
export function OnboardingScreen() {
  const { user, loading } = useAuth()
  // Stands before the checks of the user, or somebody signing out would see the welcome screen as
  // soon as the user is gone.
  if (isLoggingOut()) return <SigningOutScreen />
  if (loading) return null
  if (!user) return <WelcomeScreen />
  return (
    <SecondFactorGate>
      <Beginning user={user} />
    </SecondFactorGate>
  )
}

function Beginning({ user }: { user: User }) {
  const [query] = useSearchParams()
  const wanted = query.get('redirect')
  const ways = useQuery(waysInQuery(user.id))
  const [isStarting, setStarting] = useState(false)
  // The answer never goes stale by itself. Only while a request waits is it asked again every 3
  // seconds, and a yes then leads on through the redirect below.
  const { data: isMember } = useQuery({
    queryKey: ['has-workspace', user.id],
    queryFn: hasWorkspace,
    staleTime: Infinity,
    // Somebody may let them in.
    refetchInterval: isWaiting(ways.data) ? 3000 : false,
  })
  const path = resolvePostAuthPath(wanted)
  // Compared with false, because undefined means that the membership is not known yet. Members
  // never need this list.
  const shared = useQuery({ ...sharedProjectsQuery(user.id), enabled: isMember === false })
  // Mailed links lead here, whoever follows them. Who wants a workspace stays, also if they were led on before.
  const isLedOn = !query.has('start')
  const place = useQuery({
    queryKey: ['place-without-workspace', user.id],
    queryFn: placeWithoutWorkspace,
    staleTime: Infinity,
    enabled: isMember === false && isLedOn,
  })
  // The last two use isLoading and not isPending. A query that is switched off stays pending
  // without loading, so with 'start' in the address isPending would keep the page empty for good.
  if (isMember === undefined || ways.isPending || shared.isLoading || place.isLoading) return null
  // Without a wanted place the path can be this very screen, and going there would lead back here;
  // members then get Home.
  if (isMember) return <Navigate to={path === onboardingPath ? '/home' : path} replace />
  // Guests need no workspace for what they came to see.
  if (shared.data?.some(({ id }) => path.includes(id))) return <Navigate to={path} replace />
  // isLedOn is asked again because a query that is switched off still hands out its cached answer.
  if (isLedOn && place.data) return <Navigate to={path === onboardingPath ? place.data : path} replace />
  // If the ways in could not be loaded, both lists are empty, and shared projects or the wizard
  // still show.
  const { colleagues = [], ended = [] } = ways.data ?? {}
  const projects = shared.data ?? []
  if (colleagues.length + ended.length + projects.length > 0 && !isStarting) {
    return <KnownWorkspaces ways={{ colleagues, ended }} projects={projects} onOwn={() => setStarting(true)} />
  }
  return (
    <FlowProvider>
      <WorkspaceWizard user={user} />
    </FlowProvider>
  )
}
