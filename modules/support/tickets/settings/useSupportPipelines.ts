import { copyName } from '~/shared/records/copyNames'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { pipelinesQuery, type SupportPipeline, type SupportPipelineStage } from '~/modules/support/tickets/pipelines'
import { deleteRow } from '~/shared/records/changeRow'

export type EditedStage = Pick<
  SupportPipelineStage,
  'id' | 'name' | 'color' | 'icon' | 'is_terminal' | 'is_closed' | 'maps_to_status'
>
export type EditedPipeline = { id: string; name: string; description: string | null; stages: EditedStage[] }

const store = (workspaceId: string, { id, name, description, stages }: EditedPipeline) =>
  backendClient
    .rpc('save_support_pipeline', {
      p_id: id,
      p_workspace_id: workspaceId,
      p_name: name,
      p_description: description ?? '',
      p_stages: stages,
    })
    .throwOnError()

/** The same stages under ids of their own. */
const copyOf = ({ name, description, stages }: SupportPipeline): EditedPipeline => ({
  id: crypto.randomUUID(),
  name: copyName(name),
  description,
  stages: stages.map((stage) => ({ ...stage, id: crypto.randomUUID() })),
})

/** The pipelines of the workspace, and changing them. */
export function useSupportPipelines() {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const pipelines = useQuery(pipelinesQuery(workspaceId))
  const shared = {
    meta: { failureTitle: t('pipelines.notSaved', 'The pipeline could not be changed') },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['support-pipelines'] }),
  }
  return {
    pipelines,
    save: useMutation({ ...shared, mutationFn: async (edited: EditedPipeline) => store(workspaceId, edited) }),
    duplicate: useMutation({
      ...shared,
      mutationFn: async (pipeline: SupportPipeline) => store(workspaceId, copyOf(pipeline)),
    }),
    setDefault: useMutation({
      ...shared,
      mutationFn: async (p_pipeline_id: string) =>
        backendClient.rpc('set_default_support_pipeline', { p_pipeline_id }).throwOnError(),
    }),
    remove: useMutation({
      ...shared,
      mutationFn: (id: string) => deleteRow('support_pipelines', id),
    }),
  }
}

/** How many tickets stand in a stage. */
export async function ticketsInStage(stageId: string): Promise<number> {
  const { count } = await backendClient
    .from('hub_support_tickets')
    .select('id', { count: 'exact', head: true })
    .eq('support_pipeline_stage_id', stageId)
    .throwOnError()
  return count ?? 0
}
