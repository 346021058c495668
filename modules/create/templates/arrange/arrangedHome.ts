import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { homeConfigOf, type TemplateHomeConfig } from '~/modules/create/templates/home/homeConfig'
import { publicHomeQuery } from '~/modules/create/templates/home/homeConfigData'

/** The first view as somebody left it while arranging it, or else as everybody has it. */
export const arrangedHomeQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['arranged-template-home', workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('studio_template_home_configs')
        .select('draft_config, published_config')
        .eq('workspace_id', workspaceId)
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      const stored = data?.draft_config ?? data?.published_config
      const config = stored ? homeConfigOf(jsonObject(stored)) : await publicHomeQuery(workspaceId).queryFn({ signal })
      return { config, isDraft: Boolean(data?.draft_config) }
    },
    enabled: workspaceId !== '',
    gcTime: 0,
  })

/** Keeps parts of the first view, and answers it with those that colleagues have arranged meanwhile. */
export async function keepArrangedParts(
  p_workspace_id: string,
  p_parts: Partial<TemplateHomeConfig>,
  p_start: TemplateHomeConfig,
): Promise<TemplateHomeConfig> {
  const { data } = await backendClient.rpc('arrange_template_home', { p_workspace_id, p_parts, p_start }).throwOnError()
  return homeConfigOf(jsonObject(data))
}

/** Shows the arranged view to everybody. */
export async function publishArrangedHome(
  p_workspace_id: string,
  p_start: TemplateHomeConfig,
): Promise<TemplateHomeConfig> {
  const { data } = await backendClient.rpc('publish_template_home', { p_workspace_id, p_start }).throwOnError()
  return homeConfigOf(jsonObject(data))
}

export async function discardArrangedHome(workspace_id: string): Promise<void> {
  await backendClient
    .from('studio_template_home_configs')
    .update({ draft_config: null })
    .eq('workspace_id', workspace_id)
    .throwOnError()
}
