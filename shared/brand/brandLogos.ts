import { contrastOf } from '~/packages/core/brand/brandTheme'

export type LogoType = 'icon' | 'wordmark' | 'full' | 'unknown'

/** A logo of the brand, and where it can be seen. */
export type BrandLogo = {
  id: string
  name: string
  url: string
  /** Of a logo that only some may see: its address ends. */
  storageKey?: string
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
