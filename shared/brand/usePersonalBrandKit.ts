import { queryOptions, useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { assetsKey, type Place } from './assets/brandAssets'
import { useAssetPlace } from './assets/useBrandAssets'
import { emptyPersonalKit, personalKitClass, personalKitOf } from './personalKit'

const hasLooks = (data: Json) => 'colors' in jsonObject(data) || 'fonts' in jsonObject(data)

/** The kit that holds a person's own colours and typefaces: a newer one that only holds files does not take its place. */
const personalKitQuery = (place: Place) =>
  queryOptions({
    queryKey: [...assetsKey('personal', place), 'personal-brand-kit'],
    queryFn: async ({ signal }) => {
      const kits = backendClient
        .from('personal_assets')
        .select('id, name, data')
        .match({ user_id: place.userId, workspace_id: place.workspaceId, asset_class: personalKitClass })
        .order('created_at', { ascending: false })
      const { data } = await kits.abortSignal(signal).throwOnError()
      return data.find((kit) => hasLooks(kit.data)) ?? data[0] ?? null
    },
    enabled: place.userId !== '' && place.workspaceId !== '',
    staleTime: 30_000,
  })

export function usePersonalBrandKit() {
  const { t } = useTranslation('studio')
  const query = useQuery(personalKitQuery(useAssetPlace()))
  const { data: kit, isLoading, refetch } = query
  return {
    formData: kit ? personalKitOf(kit, t('myAssets.myColors', 'My Colors')) : emptyPersonalKit,
    isLoading,
    isError: query.isError,
    refetch,
    kitId: kit?.id ?? null,
  }
}
