import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { useLastRoom } from '~/shared/ui/useLastRoom'

/**
 * What everybody should read, above the page. The room that it took last time is kept free until it is there. A bar comes with
 * a page and never into one that is drawn (`useSinceOpening`), unless somebody asked for it, as for a call.
 */
export function Banners() {
  const workspaceId = useWorkspaceId()
  return (
    <div ref={useLastRoom('banners')} className="shrink-0">
      <FeatureParts place="banner" recordId={workspaceId} isQuiet />
    </div>
  )
}
