import { useState } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { classes } from '~/shared/ui/classes'
import { lastRoom, useLastRoom } from '~/shared/ui/useLastRoom'

/**
 * What everybody should read, above the page. The room that it took last time is kept free until it is there; what
 * nobody expected stands below the page, so that nothing is pushed down.
 */
export function Banners() {
  const workspaceId = useWorkspaceId()
  const [isExpected] = useState(() => lastRoom('banners') > 0)
  return (
    <div ref={useLastRoom('banners')} className={classes('shrink-0', !isExpected && 'order-last')}>
      <FeatureParts place="banner" recordId={workspaceId} isQuiet />
    </div>
  )
}
