/*
 * Reads and saves which customer notices are on in a workspace. The choices lie under
 * `crm_notifications` in the workspace's settings and pass through `readNoticeSettings` both when
 * read and after saving, so the cache holds a complete set. A save compares the wish with the
 * cached state, sends the difference and puts the answer into the cache.
 */
import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { showToast } from '~/shared/ui/showToast'
import { noticeNames, readNoticeSettings, type CrmNotificationSettings } from './crmNotices'

/**
 * The workspace is part of the key, so changing workspace does not show the choices of the one
 * before.
 */
const settingsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['crm-notification-settings', workspaceId],
    queryFn: async ({ signal }) => {
      // Without a workspace there is nothing to ask for, and all notices count as on.
      if (!workspaceId) return readNoticeSettings(undefined)
      const workspace = backendClient.from('workspaces').select('settings').eq('id', workspaceId).abortSignal(signal)
      const { data } = await workspace.single().throwOnError()
      return readNoticeSettings(jsonObject(data.settings).crm_notifications)
    },
    staleTime: 5 * 60_000,
  })

/** Which notices the customers' area sends. Only what differs is saved, so that a colleague's change beside it stays. */
export function useCrmNotificationSettings() {
  const { t } = useTranslation('crmNotices')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const query = settingsQuery(workspaceId)
  const read = useQuery(query)
  const save = useMutation({
    mutationFn: async (settings: CrmNotificationSettings) => {
      // Saving cannot fall back on defaults as reading does, so it fails here before any request.
      if (!workspaceId) throw new Error(t('noWorkspace', 'No workspace'))
      // If nothing is cached, the comparison starts from all notices on.
      const before = queryClient.getQueryData(query.queryKey) ?? readNoticeSettings(undefined)
      // If `deal_won` was true and is now false while the rest is unchanged, this becomes `{
      // deal_won: false }`.
      const crm_notifications = Object.fromEntries(
        noticeNames.flatMap((name) => (settings[name] === before[name] ? [] : [[name, settings[name]]])),
      )
      const wish = { p_workspace_id: workspaceId, p_patch: { crm_notifications } }
      const { data } = await backendClient.rpc('patch_workspace_settings', wish).throwOnError()
      return readNoticeSettings(jsonObject(data).crm_notifications)
    },
    onSuccess: (saved) => {
      // The answer is the state after the change, so the switches show it without another read.
      queryClient.setQueryData(query.queryKey, saved)
      showToast({ title: t('saved', 'Notification settings saved') })
    },
    meta: { failureTitle: t('notSaved', 'The settings could not be saved') },
  })
  return {
    settings: read.data,
    isLoading: read.isPending,
    /** For the page, which says whether they could be read. */
    read,
    save: save.mutate,
    isSaving: save.isPending,
  }
}
