import { queryOptions } from '@tanstack/react-query'
import type { BrandKitAsset } from '~/shared/brand/brandKits'
import { isPaleSign } from '~/shared/brand/logoAnalysis'
import { loadImagePixels, readLogo } from '~/shared/brand/readLogo'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { type BrandLogo, classifyLogoType } from './brandLogos'

type Asset = BrandKitAsset & { name?: string }

/** The logos of a kit, each looked at once: whether it is pale, and brings a ground of its own. */
export const brandLogosQuery = (assets: Asset[]) => {
  const logos = assets.flatMap(({ id, name = '', asset_class, file_url }) =>
    asset_class === 'logo' && file_url ? [{ id, name, url: resolveMediaSrc(file_url) }] : [],
  )
  return queryOptions({
    queryKey: ['brand-logos', ...logos.map(({ url }) => url)],
    staleTime: Infinity,
    queryFn: () =>
      Promise.all(
        logos.map(async (logo): Promise<BrandLogo> => {
          const [reading, pixels] = await Promise.all([readLogo(logo.url), loadImagePixels(logo.url, 48)])
          return {
            ...logo,
            logoType: classifyLogoType([], logo.name),
            hasBackground: reading?.hasOwnGround ?? false,
            suits: pixels && isPaleSign(pixels.data) ? 'dark' : 'light',
          }
        }),
      ),
  })
}
