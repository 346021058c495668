import { queryOptions, useQuery } from '@tanstack/react-query'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject, type JsonObject } from '~/packages/db/jsonObject'
import { feedbackConfigOf } from './feedbackConfig'

function feedbackSettingsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['feedback-widget-config', workspaceId],
    queryFn: async ({ signal }) => {
      const settings = backendClient.from('tenant_support_settings').select('feedback_widget_config')
      const { data } = await settings.eq('workspace_id', workspaceId).abortSignal(signal).maybeSingle().throwOnError()
      return data?.feedback_widget_config ?? null
    },
    enabled: workspaceId !== '',
    staleTime: 10 * 60_000,
  })
}

/** What the workspace says of its feedback form; nothing while that is not known. */
export function useFeedbackSettings(): JsonObject {
  return jsonObject(useQuery(feedbackSettingsQuery(useWorkspaceId())).data ?? null)
}

/** How the feedback form works here. Without the workspace's own settings it works as everywhere. */
export function useShellFeedbackConfig() {
  const { session } = useOmnarSession()
  return feedbackConfigOf(useFeedbackSettings(), session)
}
