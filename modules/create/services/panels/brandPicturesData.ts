import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export type BrandFile = { id: string; url: string; name: string; assetClass: string | null }
export type BrandFolder = { id: string; name: string; pictures: BrandFile[] }

const isPicture = (mime: string | null, url: string) =>
  mime?.startsWith('image/') || /^data:image|\.(png|jpe?g|webp|gif|svg|avif)(\?|$)/i.test(url)

/** The pictures of a brand by their folders; those that lie in none stand first, without a name. */
export const brandPicturesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['brand-pictures', workspaceId],
    staleTime: 60_000,
    queryFn: async ({ signal }): Promise<BrandFolder[]> => {
      const assets = backendClient
        .from('brand_hub_assets')
        .select('id, name, asset_class, file_url, mime_type, folder_id')
        .eq('workspace_id', workspaceId)
        .not('file_url', 'is', null)
        .order('created_at', { ascending: false })
        .order('id')
        .limit(1000)
      const folders = backendClient
        .from('brand_hub_folders')
        .select('id, name')
        .eq('workspace_id', workspaceId)
        .order('sort_order')
        .order('name')
      const [files, places] = await Promise.all([
        assets.abortSignal(signal).throwOnError(),
        folders.abortSignal(signal).throwOnError(),
      ])
      const picturesIn = (folder: string | null): BrandFile[] =>
        files.data.flatMap(({ id, name, asset_class, file_url, mime_type, folder_id }) =>
          file_url && folder_id === folder && isPicture(mime_type, file_url)
            ? [{ id, name, url: file_url, assetClass: asset_class }]
            : [],
        )
      return [
        { id: '', name: '', pictures: picturesIn(null) },
        ...places.data.map((one) => ({ ...one, pictures: picturesIn(one.id) })),
      ]
    },
  })
