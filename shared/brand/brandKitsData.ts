import { queryOptions, type QueryClient } from '@tanstack/react-query'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import { type BrandKit, defaultKitOf, logoOf } from './brandKits'

const staleTime = 5 * 60_000

type Answer = FunctionAnswer<'brand-kits-api'>['data']
type Kits = Extract<Answer, unknown[]>
type References = Extract<Answer, { assets: unknown }>

/** Each action answers something else. */
const callKits = async <Wanted extends Answer>(body: object) =>
  (await callFunction('brand-kits-api', body, 'data')) as Wanted

export function brandKitsQuery(workspaceId: string) {
  return queryOptions({
    queryKey: ['brand-kits', workspaceId],
    queryFn: (): Promise<BrandKit[]> => callKits<Kits>({ action: 'list', workspace_id: workspaceId }),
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
      const { assets } = await callKits<References>(wish)
      return { logoUrl: logoOf(assets), defaultKitId: kit.id }
    },
    enabled: workspaceId !== '',
    staleTime,
  })
}

type KitContent = Pick<BrandKit, 'name' | 'colors' | 'fonts'>

export async function createBrandKit(workspaceId: string, content: KitContent): Promise<BrandKit> {
  const wish = { action: 'create', workspace_id: workspaceId, ...content }
  return callKits<Kits[number]>(wish)
}

export async function updateBrandKit(workspaceId: string, { id, name, colors, fonts }: BrandKit): Promise<BrandKit> {
  const wish = { action: 'update', workspace_id: workspaceId, id, name, colors: colors ?? [], fonts: fonts ?? [] }
  return callKits<Kits[number]>(wish)
}
