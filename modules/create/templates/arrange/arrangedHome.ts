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

type Stored = { draft_config: TemplateHomeConfig | null; published_config?: TemplateHomeConfig }

export async function saveArrangedHome(workspace_id: string, stored: Stored): Promise<void> {
  const row = { workspace_id, ...stored }
  await backendClient.from('studio_template_home_configs').upsert(row, { onConflict: 'workspace_id' }).throwOnError()
}
