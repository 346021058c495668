import { Suspense, useEffect } from 'react'
import { Outlet } from 'react-router'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { usePainted } from '~/packages/core/boot/usePainted'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { useHasAi } from '~/packages/core/rights/useHasAi'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { SiteDownGate } from '~/shared/announcements/SiteDownGate'
import { useOfferConnections } from '~/shared/connections/useOfferConnections'
import { useCatchUpOpen } from '~/shared/nav/catchUpSheet'
import { useFeatures } from '~/shared/nav/featureContext'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { prefetchPrimaryRoutes } from '~/shared/nav/prefetchPrimaryRoutes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { Popover } from '~/shared/ui/Popover'
import { prepareToasts } from '~/shared/ui/showToast'
import { useKept } from '~/shared/ui/useKept'
import { NavigationProgressBar } from './NavigationProgressBar'
import { NewRecord } from './NewRecord'
import { PaletteHost, preparePalette } from './PaletteHost'
import { useTitleCompany } from './useTitleCompany'

const GlobalCatchUpSheet = lazyPart(() => import('./GlobalCatchUpSheet').then((file) => file.GlobalCatchUpSheet))

/** What accompanies a person on every page, within the frame and in editors that have their own. */
export function Companions() {
  const workspaceId = useWorkspaceId()
  const isPainted = usePainted()
  const { session } = useOmnarSession()
  useWarmUp(isPainted)
  useTitleCompany()
  useOfferConnections()
  useAiSwitch()
  return (
    <SiteDownGate currentUserEmail={session?.email}>
      <NavigationProgressBar />
      <Outlet />
      <CatchUp />
      <NewRecord />
      <PaletteHost />
      {isPainted && <FeatureParts place="listener" recordId={workspaceId} isQuiet />}
    </SiteDownGate>
  )
}

function CatchUp() {
  const isKept = useKept(useCatchUpOpen())
  return <Suspense>{isKept && <GlobalCatchUpSheet />}</Suspense>
}

/** In milliseconds: what listens goes first. */
const untilListening = 4000

/** Where AI is switched off, styles hide all that asks it; the server refuses besides. */
function useAiSwitch() {
  const hasAi = useHasAi()
  useEffect(() => void document.documentElement.toggleAttribute('data-without-ai', !hasAi), [hasAi])
}

/** Once the first page stands, fetches what may be wanted next. */
function useWarmUp(isPainted: boolean) {
  const { routes } = useFeatures()
  useEffect(() => {
    if (!isPainted) return undefined
    const timer = setTimeout(() => {
      prepareToasts()
      for (const overlay of [DropdownMenu, Popover]) overlay.prepare().catch(() => undefined)
      preparePalette()
      prefetchPrimaryRoutes(routes)
    }, untilListening)
    return () => clearTimeout(timer)
  }, [isPainted, routes])
}
