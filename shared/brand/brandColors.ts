import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import type { Json } from '~/packages/db/database.types'
import { readColor } from '~/packages/core/brand/readColor'

/** Kits name their colours; the colour alone does, too. */
const colorOf = (entry: Json): string | undefined => {
  const named = typeof entry === 'string' ? entry : jsonObject(entry).hex
  return typeof named === 'string' ? readColor(named) : undefined
}

/** The colours of a workspace's brand, the most important first: those of its kit, else the one of its settings. */
export function brandColorsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['brand-colors', workspaceId],
    staleTime: 5 * 60_000,
    queryFn: async ({ signal }): Promise<string[]> => {
      const kits = backendClient
        .from('brand_kits')
        .select('colors')
        .eq('workspace_id', workspaceId)
        .order('is_default', { ascending: false })
        .order('created_at', { ascending: false })
        .limit(1)
      const [{ data }, workspace] = await Promise.all([
        kits.abortSignal(signal).throwOnError(),
        backendClient.from('workspaces').select('settings').eq('id', workspaceId).abortSignal(signal).throwOnError(),
      ])
      const colors = data[0]?.colors
      const { primary_color = null } = jsonObject(jsonObject(workspace.data[0]?.settings).branding)
      return (Array.isArray(colors) && colors.length ? colors : [primary_color]).flatMap((one) => colorOf(one) ?? [])
    },
  })
}
