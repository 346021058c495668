import { queryOptions } from '@tanstack/react-query'
import { contrastOf } from '~/shared/brand/brandTheme'
import type { BrandKitAsset } from '~/shared/brand/brandKits'
import { isPaleSign } from '~/shared/brand/logoAnalysis'
import { loadImagePixels, readLogo } from '~/shared/brand/readLogo'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'

export type LogoType = 'icon' | 'wordmark' | 'full' | 'unknown'

/** A logo of the brand, and where it can be seen. */
export type BrandLogo = {
  id: string
  name: string
  url: string
  logoType: LogoType
  /** It brings the ground on which it stands. */
  hasBackground: boolean
  suits: 'light' | 'dark'
}

/** What a logo is, as its name and tags tell it. */
export function classifyLogoType(tags: string[], name: string): LogoType {
  const words = [...tags, name].map((word) => word.toLowerCase())
  const has = (pattern: RegExp) => words.some((word) => pattern.test(word))
  if (has(/icon|symbol|favicon|(?<!word-?)mark/)) return 'icon'
  if (has(/wordmark|word-mark|logotype|horizontal|wide|landscape/)) return 'wordmark'
  return has(/vertical|stacked|portrait|full|combination|combo/) ? 'full' : 'unknown'
}

const contrastToWhite = (color: string) => contrastOf(color, '#ffffff')
/** Brighter grounds take the logo for light ones: this is a luminance of 0.45. */
const middle = 1.05 / (0.45 + 0.05)

/** The logo that can be seen on a ground, else the first of the wanted kind. */
export function pickLogoForBackground(
  logos: BrandLogo[],
  background?: string,
  kind: LogoType | 'any' = 'any',
): BrandLogo | undefined {
  const free = logos.filter(({ hasBackground }) => !hasBackground)
  const offered = free.length > 0 ? free : logos
  const [light, dark] = (['light', 'dark'] as const).map((ground) => offered.find(({ suits }) => suits === ground))
  if (background && (light || dark)) {
    return contrastToWhite(background) <= middle ? (light ?? dark) : (dark ?? light)
  }
  return (kind !== 'any' && offered.find(({ logoType }) => logoType === kind)) || offered[0]
}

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
