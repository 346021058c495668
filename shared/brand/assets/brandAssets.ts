import { compareWords } from '~/packages/core/languages/compareWords'
import { infiniteQueryOptions, keepPreviousData, queryOptions } from '@tanstack/react-query'
import { jsonObject } from '~/packages/db/jsonObject'
import type { Json } from '~/packages/db/database.types'
import { backendAddress } from '~/packages/db/backendSettings'
import { currentAccessToken } from '~/packages/db/backendClient'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { blocksOf, plainTextOf } from '~/packages/core/brand/savedText'
import { type AssetFolder, type BrandAssetRow, BrandAssetsClient } from './BrandAssetsClient'

let workspace = ''

/** In which workspace the client asks from now on. */
export function setBrandAssetsWorkspace(workspaceId: string): void {
  workspace = workspaceId
}

export const brandAssetsClient = new BrandAssetsClient({
  serviceToken: currentAccessToken,
  userId: () => getOmnarSession()?.user_id,
  workspaceId: () => workspace,
  address: backendAddress,
})

export type AssetSource = 'brand' | 'personal'
/** Who asks, and where: nobody does without both. */
export type Place = { userId: string; workspaceId: string }

const pageSize = 200
const isReady = ({ userId, workspaceId }: Place) => userId !== '' && workspaceId !== ''

export const assetsKey = (source: AssetSource, { userId, workspaceId }: Place) =>
  source === 'brand'
    ? ['dam-brand-assets', workspaceId || 'no-workspace']
    : ['dam-personal-assets', userId || 'no-user', workspaceId || 'no-workspace']

function told<Answer>(answer: Promise<Answer>, name: string, about: object): Promise<Answer> {
  return answer.catch((error: unknown) => {
    console.error(name, about, error)
    throw error
  })
}

/** The assets of a kind, the first two hundred; more come when they are asked for. */
export const assetsQuery = (
  source: AssetSource,
  place: Place,
  assetClass?: string,
  folderId?: string,
  /** Folders that are looked through with all that lie in them; all are with "all". */
  within?: string[],
) => {
  const below = within?.includes('all') ? undefined : within?.toSorted().join(',')
  return infiniteQueryOptions({
    queryKey: [
      ...assetsKey(source, place),
      assetClass ?? 'all',
      folderId ?? 'every folder',
      ...(below === undefined ? [] : ['below', below]),
    ],
    enabled: isReady(place),
    staleTime: 60_000,
    initialPageParam: 0,
    queryFn: ({ pageParam: offset }): Promise<{ data: BrandAssetRow[]; total?: number }> => {
      // Of no folder there is nothing; asked for without any, there would be everything.
      if (below === '') return Promise.resolve({ data: [] })
      setBrandAssetsWorkspace(place.workspaceId)
      const options = { asset_class: assetClass, folder_id: folderId, below, limit: pageSize, offset }
      return source === 'brand'
        ? told(brandAssetsClient.listBrandAssets(options), '[DAM Brand Assets] listBrandAssets failed', options)
        : told(
            brandAssetsClient.listPersonalAssets(options),
            '[DAM Personal Assets] listPersonalAssets failed',
            options,
          )
    },
    getNextPageParam: ({ total = 0 }, pages) => {
      const known = pages.reduce((sum, { data }) => sum + data.length, 0)
      return known < total ? known : undefined
    },
  })
}

const last = Number.MAX_SAFE_INTEGER

/** As people have ordered them, then by name. */
export const sortFolders = <Folder extends Pick<AssetFolder, 'name' | 'sort_order'>>(folders: Folder[]): Folder[] =>
  folders.toSorted(
    (one, other) => (one.sort_order ?? last) - (other.sort_order ?? last) || compareWords(one.name, other.name),
  )

/** All folders; with the classes to count, each says how much of them lies in it. */
export const foldersQuery = (source: AssetSource, place: Place, counted?: string) =>
  queryOptions({
    queryKey: [
      source === 'brand' ? 'dam-brand-folders' : 'dam-personal-folders',
      place.workspaceId || 'no-workspace',
      source === 'brand' ? 'all' : place.userId,
      ...(counted ? [counted] : []),
    ],
    enabled: isReady(place),
    staleTime: 120_000,
    queryFn: async () => {
      setBrandAssetsWorkspace(place.workspaceId)
      const folders =
        source === 'brand'
          ? told(brandAssetsClient.listAllFolders(undefined, counted), '[DAM Brand Folders] listFolders failed', {})
          : told(
              brandAssetsClient.listPersonalFolders({ counted, limit: 1000 }),
              '[DAM Personal Folders] listPersonalFolders failed',
              {},
            ).then(({ data }) => data)
      return sortFolders(await folders)
    },
  })

export const searchQuery = (source: AssetSource, place: Place, words: string, assetClass?: string) =>
  queryOptions({
    queryKey: [...assetsKey(source, place), 'search', words, assetClass ?? 'all'],
    enabled: isReady(place) && words !== '',
    placeholderData: keepPreviousData,
    staleTime: 60_000,
    queryFn: async () => {
      setBrandAssetsWorkspace(place.workspaceId)
      return (await brandAssetsClient.searchAssets(words, { source, asset_class: assetClass, limit: pageSize })).data
    },
  })

/** Everything of the brand at once, for texts that follow it. */
export const allAssetsQuery = (place: Place) =>
  queryOptions({
    queryKey: ['dam-all-assets', place.workspaceId, place.userId],
    staleTime: 60_000,
    queryFn: () => {
      setBrandAssetsWorkspace(place.workspaceId)
      return brandAssetsClient.listAll()
    },
  })

/** What a saved text says, without its formats. */
export function wordsOf({ name, data }: { name: string; data: Json }): string {
  const { text, text_content, content } = jsonObject(data)
  const plain = plainTextOf(blocksOf(content))
  return (
    [plain, text_content, text, content, data].find(
      (words): words is string => typeof words === 'string' && words !== '',
    ) ?? name
  )
}
