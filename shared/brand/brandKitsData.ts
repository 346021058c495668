import { queryOptions, type QueryClient } from '@tanstack/react-query'
import type { BrandKitEditAction } from '~/packages/core/brand/brandKitEdits'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import { type BrandKit, type BrandTypographyStyle, defaultKitOf, logoOf } from './brandKits'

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

/** The logos, colours and other things that belong to a kit, in its order. */
export const kitAssetsQuery = (workspaceId: string, kitId: string) =>
  queryOptions({
    queryKey: ['brand-kits', workspaceId, 'assets', kitId],
    queryFn: async () =>
      (await callKits<References>({ action: 'list_refs', workspace_id: workspaceId, brand_kit_id: kitId })).assets,
    enabled: workspaceId !== '' && kitId !== '',
    staleTime,
  })

type NewKit = Pick<BrandKit, 'name' | 'colors' | 'fonts'> & {
  id?: string
  /** Who sees it; without any everyone does. */
  group_ids?: string[]
  asset_ids?: string[]
}

export async function createBrandKit(workspaceId: string, content: NewKit): Promise<BrandKit> {
  return callKits<Kits[number]>({ action: 'create', workspace_id: workspaceId, ...content })
}

type ReferenceChange = { added?: string[]; removed?: string[] }
export type KitChange = {
  id: string
  name?: string
  edits?: BrandKitEditAction[]
  /** By their keys; null takes a style away. */
  text_styles?: { [key: string]: Omit<BrandTypographyStyle, 'key'> | null }
  group_ids?: string[]
  assets?: ReferenceChange
}

/** Changes a kit as it is now, and leaves alone what colleagues changed meanwhile. */
export async function changeBrandKit(workspaceId: string, change: KitChange): Promise<BrandKit> {
  return callKits<Kits[number]>({ action: 'update', workspace_id: workspaceId, ...change })
}

export async function changeKitAssets(workspaceId: string, kitId: string, change: ReferenceChange): Promise<void> {
  await callKits<References>({ action: 'set_refs', workspace_id: workspaceId, brand_kit_id: kitId, ...change })
}
