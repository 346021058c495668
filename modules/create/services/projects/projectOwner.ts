import { useMutation, useQueryClient } from '@tanstack/react-query'
import { invalidateProjectQueries } from '~/modules/create/services/projectChanges'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

/** Whose a project is, and who else opens it. Nothing before it is stored for the first time. */
export const projectOwnerQuery = (id: string) =>
  backendQuery(['project-owner', id], () => backendClient.rpc('project_audience', { p_project_id: id }))

/** Opens a project to all who work in Create, or to its author alone. */
export function useOpenForTeam() {
  const { t } = useTranslation('sharing')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: async ({ id, isForTeam }: { id: string; isForTeam: boolean }) => {
      await backendClient.rpc('open_for_team', { p_project_id: id, p_is_open: isForTeam }).throwOnError()
      invalidateProjectQueries(queryClient)
      await queryClient.invalidateQueries({ queryKey: ['project-owner', id] })
    },
    meta: { failureTitle: t('audience.notChanged', 'Who opens this could not be changed') },
  })
}
