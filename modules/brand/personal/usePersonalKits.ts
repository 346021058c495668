import { queryOptions, useQuery } from '@tanstack/react-query'
import { brandFontsOf } from '~/packages/core/brand/brandKitEdits'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { personalKitClass } from '~/shared/brand/personalKit'
import { personalClasses } from './personalClasses'

const classesOfKits = personalClasses.map(({ value }) => value)
type Place = ReturnType<typeof useAssetPlace>

const ownAssets = ({ userId, workspaceId }: Place) =>
  backendClient
    .from('personal_assets')
    .select('id, name, file_url, mime_type, asset_class, data')
    .eq('user_id', userId)
    .eq('workspace_id', workspaceId)

const assetsForKitsQuery = (place: Place) =>
  queryOptions({
    queryKey: ['personal-assets-for-kits', place.userId, place.workspaceId],
    queryFn: async ({ signal }) => {
      const own = ownAssets(place).in('asset_class', classesOfKits).order('name')
      const { data } = await own.abortSignal(signal).throwOnError()
      return new Map(data.map((asset) => [asset.id, asset]))
    },
    enabled: place.userId !== '' && place.workspaceId !== '',
  })

/** What a person's kits can hold, by id. */
export const usePersonalAssetsForKits = () => useQuery(assetsForKitsQuery(useAssetPlace()))

const textsIn = (value: unknown): string[] =>
  Array.isArray(value) ? value.filter((one): one is string => typeof one === 'string') : []

/** A person's kits, with the ids of what lies in each. */
export function usePersonalKits() {
  const place = useAssetPlace()
  return useQuery({
    queryKey: ['dam-personal-assets', place.userId, place.workspaceId, 'kits'],
    queryFn: async ({ signal }) => {
      const kits = ownAssets(place).eq('asset_class', personalKitClass).order('created_at', { ascending: false })
      const { data } = await kits.abortSignal(signal).throwOnError()
      return data.map(({ id, name, data: content }) => {
        const { assets, colors, fonts } = jsonObject(content)
        return {
          id,
          name,
          assetIds: textsIn(assets),
          colors: jsonObject(colors).colors ?? null,
          fonts: brandFontsOf(fonts),
        }
      })
    },
    enabled: place.userId !== '' && place.workspaceId !== '',
  })
}
export type PersonalKit = NonNullable<ReturnType<typeof usePersonalKits>['data']>[number]
