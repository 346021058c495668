import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { useLastRoom } from '~/shared/ui/useLastRoom'

/** What everybody should read, above the page. The room that it took last time is kept free until it is there. */
export function Banners() {
  const workspaceId = useWorkspaceId()
  return (
    <div ref={useLastRoom('banners')} className="shrink-0">
      <FeatureParts place="banner" recordId={workspaceId} isQuiet />
    </div>
  )
}
