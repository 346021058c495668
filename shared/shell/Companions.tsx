import { useEffect, useState } from 'react'
import { Outlet } from 'react-router'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { SiteDownGate } from '~/shared/announcements/SiteDownGate'
import { useFeatures } from '~/shared/nav/featureContext'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { prefetchPrimaryRoutes } from '~/shared/nav/prefetchPrimaryRoutes'
import { prepareToasts } from '~/shared/ui/showToast'
import { CatchUpSheet } from './CatchUpSheet'
import { NavigationProgressBar } from './NavigationProgressBar'
import { PaletteHost, preparePalette } from './PaletteHost'

/** What accompanies a person on every page, within the frame and in editors that have their own. */
export function Companions() {
  const workspaceId = useWorkspaceId()
  const isPainted = usePainted()
  const { session } = useOmnarSession()
  useWarmUp()
  return (
    <SiteDownGate currentUserEmail={session?.email}>
      <NavigationProgressBar />
      <Outlet />
      <CatchUpSheet />
      <PaletteHost />
      {isPainted && <FeatureParts place="listener" recordId={workspaceId} isQuiet />}
    </SiteDownGate>
  )
}

/** True a moment after the page stands: what only listens must not hold it up. */
function usePainted(): boolean {
  const [isPainted, setPainted] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setPainted(true), 100)
    return () => clearTimeout(timer)
  }, [])
  return isPainted
}

/** Once the first page stands, fetches what may be wanted next. */
function useWarmUp() {
  const { routes } = useFeatures()
  useEffect(() => {
    const timer = setTimeout(() => {
      prepareToasts()
      preparePalette()
      prefetchPrimaryRoutes(routes)
    }, 1500)
    return () => clearTimeout(timer)
  }, [routes])
}
