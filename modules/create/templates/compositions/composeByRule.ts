import { contrastOf, readableOn } from '~/packages/core/brand/brandTheme'
import { translations } from '~/packages/core/translations'
import type { Text } from '~/packages/core/text'
import { type BrandLogo, pickLogoForBackground } from '~/shared/brand/brandLogos'
import { extractExplicitContent } from '~/shared/drawing/templates/matching/requestWords'
import type { CompositionLayout, CompositionPreview, SocialDetails } from './compositionPreview'
import type { ContentType, Purpose } from './designPrompt'

/** What of the company goes into a design. */
export type ComposedBrand = {
  company: string
  /** The most important first. */
  colors: string[]
  fonts: { heading?: string; body?: string }
  logos: BrandLogo[]
}

export type ComposedWish = { words: string; contentType: ContentType; purpose: Purpose | null }

/** Of a company that has no colours yet. */
const plainColors = ['#1f2937', '#f3efe6', '#c2603c']
const usualLayouts: CompositionLayout[] = ['ai-composition', 'split-right', 'minimal']

const say = ({ key, english }: Text) => translations.t(key, english)

/** What people say around the thing itself. */
const around =
  /^(?:(?:please|can you|could you|i|we|need|want|make|create|design|me|us|a|an|the|our|my|new|for|about|to|with|of|on|lag|jeg|vi|trenger|vil|ha|en|et|ei|for|om|til|med|på|vår|vårt|våre)\s+)+/iu

const withCapital = (words: string) => words.charAt(0).toUpperCase() + words.slice(1)

/** What the design is about: what was spelled out for it, else the sentence without the kind of design. */
export function headlineOf({ words, contentType, purpose }: ComposedWish): string {
  const { headline, quoted, subject } = extractExplicitContent(words)
  const spelled = headline ?? quoted ?? subject
  if (spelled) return withCapital(spelled)
  const kind = contentType.keywords.find((keyword) => words.toLowerCase().includes(keyword))
  const at = kind ? words.toLowerCase().indexOf(kind) : -1
  const rest = at < 0 || !kind ? words : `${words.slice(0, at)} ${words.slice(at + kind.length)}`
  const about = `${rest.trim().replaceAll(/\s+/g, ' ')} `.replace(around, '').trim()
  return withCapital(about) || (purpose ? say(purpose.headline) : withCapital(words.trim()))
}

/** Colours of the brand that can be read on one of them. */
export function schemeOn(background: string, colors: string[]): CompositionPreview['colorScheme'] {
  const others = colors.filter((color) => color !== background)
  const seen = (least: number) =>
    others
      .filter((color) => contrastOf(color, background) >= least)
      .toSorted((one, other) => contrastOf(other, background) - contrastOf(one, background))
  const text = seen(4.5)[0] ?? readableOn(background)
  const accent = others.find((color) => color !== text && contrastOf(color, background) >= 2) ?? text
  return { background, text, textSecondary: text, accent, ctaBackground: accent, ctaText: readableOn(accent) }
}

/** All layouts show the logo on the colour of the background. */
export function logoOn(background: string, logos: BrandLogo[]): CompositionPreview['logo'] {
  const logo = pickLogoForBackground(logos, background)
  return logo && { url: logo.url, storageKey: logo.storageKey }
}

/** What a story has around it. */
export function socialOf({ contentType }: ComposedWish, headline: string, company: string): SocialDetails | undefined {
  if (contentType.id !== 'story') return undefined
  const plain = (words: string) => words.toLowerCase().replaceAll(/[^\p{L}\p{N}]+/gu, '')
  const tags = [company, headline, ...headline.split(/\s+/).filter((word) => word.length > 3)].map(plain)
  return {
    platform: 'instagram',
    handle: plain(company),
    hashtags: [...new Set(tags)].filter((tag) => tag && tag.length <= 24).slice(0, 3),
    showSwipeIndicator: true,
  }
}

export const badgeOf = ({ purpose }: ComposedWish) =>
  purpose?.badge && [{ type: 'badge', position: 'top-right', content: say(purpose.badge) }]

export const fontsOfBrand = ({ fonts: { heading, body } }: ComposedBrand) => ({
  headlineFont: heading ?? body ?? 'Funnel Display',
  bodyFont: body ?? heading ?? 'Golos Text',
})

/** In these the company signs with its name, in the others with its logo where it has one. */
const withoutLogo = new Set(['bold', 'quote-card', 'testimonial', 'stat-highlight', 'event-poster'])

/** Three compositions from the words of a wish and the looks of the brand alone. */
export function composeByRule(wish: ComposedWish, brand: ComposedBrand): CompositionPreview[] {
  const { contentType, purpose, words } = wish
  const colors = brand.colors.length > 1 ? brand.colors : [...brand.colors, ...plainColors]
  const headline = headlineOf(wish)
  const { description } = extractExplicitContent(words)
  const [, statNumber, statSuffix] = /(\d[\d.,]*)\s*(%?)/.exec(purpose?.id === 'figure' ? words : '') ?? []
  const usual = purpose?.layouts ?? usualLayouts
  const layouts = contentType.id === 'story' ? ['story-native', ...usual.slice(0, 2)] : usual
  return layouts.map((layout, place) => {
    const colorScheme = schemeOn(colors[place % colors.length] ?? '#ffffff', colors)
    const logo = withoutLogo.has(layout) ? undefined : logoOn(colorScheme.background, brand.logos)
    return {
      layout,
      headline,
      subheadline: description ?? (logo ? undefined : brand.company),
      cta: purpose?.cta && say(purpose.cta),
      ...(statNumber && {
        statNumber,
        statSuffix,
        statLabel: headline.replace(statNumber, '').replace('%', '').trim(),
      }),
      typography: { ...fontsOfBrand(brand), headlineSize: headline.length > 40 ? 'medium' : 'large' },
      colorScheme,
      logo,
      decorations: badgeOf(wish),
      social: socialOf(wish, headline, brand.company),
    }
  })
}
