import { useQuery } from '@tanstack/react-query'
import { Building2, LogOut } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, Navigate, Outlet, useLocation } from 'react-router'
import { sharedProjectsQuery } from '~/modules/auth/services/joining/sharedProjects'
import { useEndedAccess } from '~/modules/auth/services/joining/useEndedAccess'
import { useStartWorkspace } from '~/modules/auth/services/joining/useStartWorkspace'
import { waysInQuery } from '~/modules/auth/services/joining/waysInData'
import { MySignedPapers } from '~/modules/legal/services/signing/MySignedPapers'
import { MySignings } from '~/modules/legal/services/signing/MySignings'
import { useProjectAddress } from '~/shared/editor/projects/openProjectByType'
import { useSignOut } from '~/packages/core/identity/useSignOut'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { LedAway } from '~/shared/guards/LedAway'
import { PageSkeleton } from '~/shared/shell/PageSkeleton'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'

/** For somebody who belongs to no workspace. People who run the platform need none for its pages, and begin there. */
export function WithoutWorkspace() {
  const { isLoading, isOmnarAdmin } = useOmnarContext()
  const { page, entries, isClosed } = useNavigationSections()
  const { pathname } = useLocation()
  if (isLoading) return <PageSkeleton />
  const console = entries.find(({ minRole }) => minRole === 'operator')
  if (page?.minRole === 'operator') {
    // Somebody may have been an operator a moment ago.
    if (!isOmnarAdmin) return <LedAway to="/home" />
    if (!isClosed || !console) return <Outlet />
    // Whoever signs in begins at the first page of the console, which may not be theirs.
    return pathname === '/super-admin' ? <Navigate to={console.href} replace /> : <LedAway to={console.href} />
  }
  if (console && pathname === '/home') return <Navigate to={console.href} replace />
  return (
    <main className="flex min-w-0 flex-1 flex-col bg-background">
      <SharedProjects />
      <div className="mx-auto grid w-full max-w-form grid-cols-1 gap-4 px-4 pt-8 empty:hidden md:px-6">
        <MySignings className="" />
        <MySignedPapers />
      </div>
      <WaysIn />
    </main>
  )
}

/** What a guest was given. Without a link at hand there is no other way to it. */
function SharedProjects() {
  const { t } = useTranslation('common')
  const addressOf = useProjectAddress()
  const { data: projects = [] } = useQuery(sharedProjectsQuery(useUserId()))
  if (projects.length === 0) return null
  return (
    <section aria-labelledby="shared-projects" className="mx-auto w-full max-w-form px-4 pt-8 md:px-6">
      <h1 id="shared-projects" className="heading mb-3 text-lg">
        {t('workspace.shared', 'Shared with you')}
      </h1>
      <ul className="divide-y rounded-lg border bg-card [--ground:hsl(var(--card))]">
        {projects.map(({ id, name, kind }) => (
          <li key={id}>
            <Link to={addressOf(id, kind)} className="flex h-11 items-center px-4 text-sm hover:bg-hover">
              <span dir="auto" className="truncate">
                {name}
              </span>
            </Link>
          </li>
        ))}
      </ul>
    </section>
  )
}

/** What somebody can do who is in no workspace, not yet or no longer. */
function WaysIn() {
  const { t } = useTranslation('common')
  const signOut = useSignOut()
  const wordsOf = useEndedAccess()
  const { data: ways } = useQuery(waysInQuery(useUserId()))
  const ended = ways?.ended[0]
  const start = useStartWorkspace()
  return (
    <EmptyState
      icon={Building2}
      title={
        ended
          ? t('onboarding:ways.endedTitle', 'Your access has ended')
          : t('workspace.none', 'You are not in a workspace yet')
      }
      text={
        ended
          ? wordsOf(ended)
          : t('workspace.askForInvitation', 'Ask a colleague to invite you, or start a workspace of your own.')
      }
      actions={
        <>
          <Button icon={LogOut} loading={false} onClick={() => signOut()}>
            {t('nav:signOut', 'Sign out')}
          </Button>
          <Button variant="primary" loading={start.isPending} onClick={() => start.mutate()}>
            {t('workspace.start', 'Start a workspace')}
          </Button>
        </>
      }
    />
  )
}
