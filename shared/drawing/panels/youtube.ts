import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { filmIdOf } from '~/shared/builder/films'

/** The film that an asset of the brand leads to, where it is no file. */
export const youtubeIdOf = ({ data, file_url }: Pick<BrandAssetRow, 'data' | 'file_url'>): string | undefined =>
  filmIdOf(jsonText(jsonObject(data).embed_url) || (file_url ?? ''))

export const youtubeStill = (id: string) => `https://i.ytimg.com/vi/${encodeURIComponent(id)}/hqdefault.jpg`

export const youtubeAddress = (id: string) => `https://www.youtube.com/watch?v=${encodeURIComponent(id)}`
