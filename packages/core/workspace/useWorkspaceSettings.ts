import { useMutation, useQueryClient } from '@tanstack/react-query'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject, type JsonObject } from '~/packages/db/jsonObject'
import { useCurrentWorkspace } from './useCurrentWorkspace'
import { useWorkspaceId } from './useWorkspaceId'

/**
 * The settings of the workspace, or one section of them. `save` takes what changes: the rest stays as it is, also where
 * others change it at the same time, and null takes a setting away.
 */
export function useWorkspaceSettings(
  section?: string,
  failureTitle = translations.t('common:workspace.settingsNotSaved', 'The settings could not be saved'),
) {
  const p_workspace_id = useWorkspaceId()
  const queryClient = useQueryClient()
  const { currentWorkspace, loading } = useCurrentWorkspace()
  const all = currentWorkspace?.settings ?? {}
  const save = useMutation({
    mutationFn: async (changes: JsonObject) => {
      const p_patch = section ? { [section]: changes } : changes
      await backendClient.rpc('patch_workspace_settings', { p_workspace_id, p_patch }).throwOnError()
    },
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['workspaces'] }),
    meta: { failureTitle },
  })
  return { settings: section ? jsonObject(all[section]) : all, loading, save }
}
