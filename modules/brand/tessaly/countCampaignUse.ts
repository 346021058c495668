import { trackAnalyticsEvent } from '~/packages/core/activity/trackAnalyticsEvent'
import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import type { JsonObject } from '~/packages/db/jsonObject'

/** Counts what people do on the pages of the campaign, once they have a workspace. */
export function countCampaignUse(action: string, source?: string, metadata?: JsonObject): void {
  const workspaceId = getCurrentWorkspaceId()
  if (workspaceId) {
    void trackAnalyticsEvent({ workspaceId, module: 'brand', entityType: 'campaign', action, source, metadata })
  }
}
