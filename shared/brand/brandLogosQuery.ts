import { queryOptions } from '@tanstack/react-query'
import type { BrandKitAsset } from '~/shared/brand/brandKits'
import { isPaleSign } from '~/shared/brand/logoAnalysis'
import { loadImagePixels, readLogo } from '~/shared/brand/readLogo'
import type { Json } from '~/packages/db/database.types'
import { signedUrlsOf } from '~/packages/core/files/signedUrls'
import { fileOf } from '~/shared/drawing/panels/pictureFile'
import { type BrandLogo, classifyLogoType } from './brandLogos'

type Asset = BrandKitAsset & { name?: string; data?: Json }

/** The logos of a kit, each looked at once: whether it is pale, and brings a ground of its own. */
export const brandLogosQuery = (assets: Asset[]) => {
  const stored = assets.flatMap((asset) =>
    asset.asset_class === 'logo' && asset.file_url
      ? [{ id: asset.id, name: asset.name ?? '', ...fileOf({ ...asset, data: asset.data ?? null }) }]
      : [],
  )
  return queryOptions({
    queryKey: ['brand-logos', ...stored.map(({ address }) => address)],
    staleTime: 3600_000,
    queryFn: async () => {
      const { urls } = await signedUrlsOf(stored.flatMap(({ storageKey }) => storageKey ?? []))
      const logos = stored.flatMap(({ address, ...logo }) => {
        const url = logo.storageKey ? urls[logo.storageKey] : address
        return url ? [{ ...logo, url }] : []
      })
      return Promise.all(
        logos.map(async (logo): Promise<BrandLogo> => {
          const [reading, pixels] = await Promise.all([readLogo(logo.url), loadImagePixels(logo.url, 48)])
          return {
            ...logo,
            logoType: classifyLogoType([], logo.name),
            hasBackground: reading?.hasOwnGround ?? false,
            suits: pixels && isPaleSign(pixels.data) ? 'dark' : 'light',
          }
        }),
      )
    },
  })
}
