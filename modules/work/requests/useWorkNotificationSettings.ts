import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'

export const notificationDefaults = {
  email_enabled: true,
  sms_enabled: false,
  notify_on_created: true,
  notify_on_accepted: true,
  notify_on_review: true,
  notify_on_completed: true,
}
export type WorkNotificationSettings = typeof notificationDefaults

/** Of what the people around a request are told, and how. The database acts on it. */
export function useWorkNotificationSettings() {
  const { t } = useTranslation('work')
  const queryClient = useQueryClient()
  const workspace_id = useWorkspaceId()
  const queryKey = ['work-notification-settings', workspace_id]
  const query = useQuery({
    queryKey,
    queryFn: async ({ signal }): Promise<WorkNotificationSettings> => {
      const read = backendClient.from('workspace_ai_settings').select('work_notification_settings')
      const { data } = await read.eq('workspace_id', workspace_id).abortSignal(signal).maybeSingle().throwOnError()
      return { ...notificationDefaults, ...jsonObject(data?.work_notification_settings ?? null) }
    },
    enabled: workspace_id !== '',
  })
  const save = useMutation({
    mutationFn: async (values: Partial<WorkNotificationSettings>) => {
      const request = { p_workspace_id: workspace_id, p_values: values }
      await backendClient.rpc('save_work_notices', request).throwOnError()
    },
    onSettled: () => queryClient.invalidateQueries({ queryKey }),
    meta: { failureTitle: t('requests.noticesNotSaved', 'Your choice could not be saved') },
  })
  return { settings: query.data, save }
}
