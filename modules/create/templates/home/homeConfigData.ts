import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { homeConfigOf, type HomeMetric, type TemplateHomeConfig } from './homeConfig'

/** The first view as it was published, and the usual one where it never was. */
export const publicHomeQuery = (workspaceId: string) => ({
  queryKey: ['template-home', workspaceId],
  queryFn: async ({ signal }: { signal: AbortSignal }): Promise<TemplateHomeConfig> => {
    const wish = { p_workspace_id: workspaceId }
    const { data } = await backendClient.rpc('read_template_home', wish).abortSignal(signal).throwOnError()
    return homeConfigOf(jsonObject(data))
  },
  staleTime: 300_000,
})

export type HomeFigures = Record<HomeMetric, number | string | null>

export const homeFiguresQuery = (workspaceId: string) => ({
  queryKey: ['template-home-analytics', workspaceId],
  queryFn: async ({ signal }: { signal: AbortSignal }): Promise<HomeFigures | null> => {
    const wish = { p_workspace_id: workspaceId }
    const { data } = await backendClient.rpc('template_home_figures', wish).abortSignal(signal).throwOnError()
    return data[0] ?? null
  },
  staleTime: 300_000,
})
