import { queryOptions } from '@tanstack/react-query'
import { buildSignatureVariables, toSignatureProfile } from '~/packages/core/mail/signatureVariables'
import { profileQuery } from '~/packages/core/people/profilesData'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { withFoldersBelow } from '~/shared/records/withFoldersBelow'
import { foldersQuery, wordsOf } from './assets/brandAssets'
import { paletteColors } from './brandColors'
import { type BrandPlaceholder, isFreeInput } from './placeholders'
import { myPlaceholderValuesQuery, placeholdersQuery } from './placeholdersData'

type Asset = Pick<Database['public']['Tables']['brand_hub_assets']['Row'], 'id' | 'name' | 'data' | 'file_url'>

/** What a named place says for the person who is signed in. Without words and picture it is still empty. */
export type FilledPlace = {
  name: string
  text?: string
  picture?: { storageKey?: string; address: string }
  /** Of a palette: all of its colours, of which the first stands there. */
  colors?: { value: string; label: string }[]
}
/** By the tag that texts hold. */
export type FilledPlaces = { [tag: string]: FilledPlace | undefined }

const textsIn = (value: unknown): string[] =>
  Array.isArray(value) ? value.filter((one): one is string => typeof one === 'string') : []

const fileKinds = new Set<string | null>(['image', 'logo', 'video'])
const classOf = (kind: string | null) => (kind === 'color' ? 'color_palette' : (kind ?? 'text'))

/** What of the brand a place shows: the asset that it names, or the newest of its kind. */
async function assetOf(
  { workspace_id, kind, binding }: BrandPlaceholder,
  foldersBelow: (chosen: string[]) => Promise<string[]>,
): Promise<Asset | undefined> {
  const [ids, folders] = [textsIn(binding.asset_ids), textsIn(binding.folder_ids)]
  const ofBrand = backendClient.from('brand_hub_assets').select('id, name, data, file_url')
  const ofKind = ofBrand.eq('workspace_id', workspace_id).order('created_at', { ascending: false }).limit(1)
  const wanted =
    ids.length > 0
      ? ofKind.in('id', ids)
      : folders.length > 0
        ? ofKind.eq('asset_class', classOf(kind)).in('folder_id', await foldersBelow(folders))
        : ofKind.eq('asset_class', classOf(kind))
  return (await wanted.throwOnError()).data[0]
}

function placeOfAsset(name: string, kind: string | null, asset: Asset | undefined): FilledPlace {
  if (!asset) return { name }
  if ((kind ?? 'text') === 'text') return { name, text: wordsOf(asset) }
  if (kind === 'color') {
    const colors = paletteColors(asset.data)
    return { name, text: colors[0]?.value, colors }
  }
  const { storageKey } = jsonObject(asset.data)
  const address = resolveMediaSrc(asset.file_url ?? '')
  return { name, picture: { address, ...(typeof storageKey === 'string' && { storageKey }) } }
}

/** The values of all named places of a workspace: from one's profile, from the brand, and what one has written oneself. */
export const filledPlacesQuery = (workspaceId: string, userId: string) =>
  queryOptions({
    queryKey: ['filled-places', workspaceId, userId],
    enabled: workspaceId !== '' && userId !== '',
    staleTime: 30_000,
    queryFn: async ({ client }): Promise<FilledPlaces> => {
      const [placeholders, own, profile] = await Promise.all([
        client.fetchQuery(placeholdersQuery(workspaceId)),
        client.fetchQuery(myPlaceholderValuesQuery(workspaceId, userId)),
        client.fetchQuery(profileQuery(userId)),
      ])
      const facts: Record<string, string> = buildSignatureVariables(toSignatureProfile(profile))
      const written = new Map(own.map(({ placeholder_id, value }) => [placeholder_id, jsonObject(value).text]))
      const foldersBelow = async (chosen: string[]) =>
        withFoldersBelow(await client.fetchQuery(foldersQuery('brand', { workspaceId, userId })), chosen)
      const placeOf = async (placeholder: BrandPlaceholder): Promise<FilledPlace> => {
        const { id, name, kind, source_type, binding } = placeholder
        if (source_type === 'brand_asset') return placeOfAsset(name, kind, await assetOf(placeholder, foldersBelow))
        const value = isFreeInput(placeholder) ? written.get(id) : facts[jsonText(binding.profile_field_id)]
        if (typeof value !== 'string') return { name }
        if (!fileKinds.has(kind)) return { name, text: value }
        if (!value) return { name }
        const address = resolveMediaSrc(value)
        return { name, picture: { address, ...(!address && { storageKey: value }) } }
      }
      const named = await Promise.all(
        placeholders.map(async (placeholder) => [placeholder.variable_key ?? '', await placeOf(placeholder)] as const),
      )
      // What a profile says can be written without naming a place for it first.
      const ofProfile = Object.entries(facts).map(([tag, text]) => [tag, { name: tag.replaceAll('_', ' '), text }])
      return { ...Object.fromEntries(ofProfile), ...Object.fromEntries(named) }
    },
  })
