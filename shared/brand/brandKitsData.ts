import { queryOptions, type QueryClient } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'
import { type BrandKit, type BrandKitAsset, defaultKitOf, logoOf } from './brandKits'

const staleTime = 5 * 60_000

async function callKits<Answer>(body: object): Promise<Answer> {
  const answer = await callFunction<Answer & { error?: string }>('brand-kits-api', body)
  if (answer.error) throw new Error(answer.error)
  return answer
}

export function brandKitsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['brand-kits', workspaceId],
    queryFn: async () => {
      const { data = [] } = await callKits<{ data?: BrandKit[] }>({ action: 'list', workspace_id: workspaceId })
      return data
    },
    enabled: workspaceId !== '',
    staleTime,
  })
}

export function defaultBrandLogoQuery(workspaceId: string, queryClient: QueryClient) {
  return queryOptions({
    queryKey: ['brand-kits', workspaceId, 'default-logo'],
    queryFn: async () => {
      const kit = defaultKitOf(await queryClient.fetchQuery(brandKitsQuery(workspaceId)))
      if (!kit) return { logoUrl: null, defaultKitId: null }
      const wish = { action: 'list_refs', workspace_id: workspaceId, brand_kit_id: kit.id }
      const { data } = await callKits<{ data?: { assets?: BrandKitAsset[] } }>(wish)
      return { logoUrl: logoOf(data?.assets ?? []), defaultKitId: kit.id }
    },
    enabled: workspaceId !== '',
    staleTime,
  })
}

export const setDefaultBrandKit = (workspaceId: string, id: string) =>
  callKits({ action: 'set_default', id, workspace_id: workspaceId })

type KitContent = Pick<BrandKit, 'name' | 'colors' | 'fonts'>

export async function createBrandKit(workspaceId: string, content: KitContent): Promise<BrandKit> {
  const wish = { action: 'create', workspace_id: workspaceId, ...content }
  return (await callKits<{ data: BrandKit }>(wish)).data
}

export async function updateBrandKit(workspaceId: string, { id, name, colors, fonts }: BrandKit): Promise<BrandKit> {
  const wish = { action: 'update', workspace_id: workspaceId, id, name, colors: colors ?? [], fonts: fonts ?? [] }
  return (await callKits<{ data: BrandKit }>(wish)).data
}
