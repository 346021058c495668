import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { deleteRow } from '~/shared/records/changeRow'
import { showToast } from '~/shared/ui/showToast'
import { refreshOkrs } from './useOkrChanges'

/** The projects that serve a key result. */
export function useKeyResultProjectLinks(keyResultId: string) {
  const { t } = useTranslation('common')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { data: links = [], isLoading } = useQuery({
    queryKey: ['okr-project-links', keyResultId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('hub_okr_project_links')
        .select('id, key_result_id, project_id, project:projects(id, name, color)')
        .eq('key_result_id', keyResultId)
        .order('created_at')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })
  const onSettled = () => refreshOkrs(queryClient)
  return {
    links,
    isLoading,
    linkProject: useMutation({
      mutationFn: async (project_id: string) => {
        await backendClient
          .from('hub_okr_project_links')
          .insert({ workspace_id: workspaceId, key_result_id: keyResultId, project_id })
          .throwOnError()
      },
      onSuccess: () => showToast({ title: t('i18n.projectLinked', 'Project linked') }),
      onSettled,
      meta: { failureTitle: t('i18n.projectNotLinked', 'The project could not be linked') },
    }),
    unlinkProject: useMutation({
      mutationFn: (linkId: string) => deleteRow('hub_okr_project_links', linkId),
      onSuccess: () => showToast({ title: t('i18n.projectUnlinked', 'Project unlinked') }),
      onSettled,
      meta: { failureTitle: t('i18n.projectNotUnlinked', 'The project could not be unlinked') },
    }),
  }
}
