/*
 * Reads and switches the workspace setting that decides whether people find the shared designs.
 * The setting counts as on unless it is stored as exactly false. A switch goes to the backend, and
 * after it succeeds the cached queries under both keys are marked as outdated.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { translations } from '~/packages/core/translations'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'

/** Whether people find the designs that everybody has, beside those of their workspace. */
export const useFindsShared = (): boolean =>
  jsonObject(useWorkspaceSettings('studio').settings.features).master_templates !== false

/** The same for whoever arranges the templates. */
export function useSharedTemplates() {
  const p_workspace_id = useWorkspaceId()
  const queryClient = useQueryClient()
  const isOn = useFindsShared()
  const change = useMutation({
    mutationFn: async (p_is_on: boolean) => {
      await backendClient.rpc('offer_shared_templates', { p_workspace_id, p_is_on }).throwOnError()
    },
    onSuccess: () =>
      Promise.all(['workspaces', 'templates'].map((list) => queryClient.invalidateQueries({ queryKey: [list] }))),
    meta: { failureTitle: translations.t('common:workspace.settingsNotSaved', 'The settings could not be saved') },
  })
  // The promise returned by onSuccess keeps the mutation pending until the refetches end, so the
  // asked value shows until then and the old one doesn't flash back. After a failure the stored
  // value shows again.
  return { isOn: change.isPending ? change.variables : isOn, change: change.mutate }
}
