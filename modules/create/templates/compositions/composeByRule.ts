import { contrastOf, readableOn } from '~/packages/core/brand/brandTheme'
import { lineLength, spokenWords } from '~/packages/core/languages/spokenWords'
import { translations } from '~/packages/core/translations'
import type { Text } from '~/packages/core/text'
import { type BrandLogo, pickLogoForBackground } from '~/shared/brand/brandLogos'
import { extractExplicitContent } from '~/shared/drawing/templates/matching/requestWords'
import type { CompositionLayout, CompositionPreview, SocialDetails } from './compositionPreview'
import { analyzeDesignPrompt, type ContentType, type Purpose } from './designPrompt'

/** What of the company goes into a design. */
export type ComposedBrand = {
  company: string
  /** The most important first. */
  colors: string[]
  fonts: { heading?: string; body?: string }
  logos: BrandLogo[]
}

export type ComposedWish = { words: string; contentType: ContentType; purpose: Purpose | null }

const usualLayouts: CompositionLayout[] = ['ai-composition', 'split-right', 'minimal']

const say = ({ key, english }: Text) => translations.t(key, english)

/** "We need …", "Please make us …". */
const asking =
  /^(?:(?:please|can you|could you|kan du)\s+)*(?:(?:i|we|jeg|vi)\s+(?:need|want|trenger|vil ha)|make|create|design|lag)(?:\s+(?:me|us|meg|oss))?\s+/iu
/** What leads from the kind of design to the thing itself: "… for the …". */
const leading =
  /^(?:(?:a|an|the|our|my|for|about|to|with|of|on|en|et|ei|om|til|med|på|vår|vårt|våre)\s+|[^\p{L}\p{M}\p{N}])+/iu

const withCapital = (words: string) => words.charAt(0).toUpperCase() + words.slice(1)

/** Goals end in a list of answers: "Sale, Instagram, Post, Playful". */
const isList = (words: string) => {
  const parts = words.split(',')
  return parts.length > 2 && parts.every((part) => spokenWords(part).length < 3)
}

/** What the design is about: what was spelled out for it, else the sentence without the kind of design. */
export function headlineOf({ words, contentType, purpose }: ComposedWish, company: string): string {
  const usual = purpose ? say(purpose.headline) : company
  if (isList(words)) return usual
  const { headline, quoted, subject } = extractExplicitContent(words)
  const spelled = headline ?? quoted ?? subject
  if (spelled) return withCapital(spelled)
  // Another format may have been chosen than the words name.
  const { keywords } = analyzeDesignPrompt(words).contentType ?? contentType
  const kind = keywords.find((keyword) => words.toLowerCase().includes(keyword))
  const named = kind && new RegExp(`(?:\\b(?:a|an|the|new|en|et|ei|ny|nytt)\\s+)*${kind}`, 'iu')
  const rest = words.trim().replace(asking, '')
  const about = `${named ? rest.replace(named, ' ') : rest} `.replace(leading, '')
  return withCapital(about.replaceAll(/\s+/g, ' ').trim()) || usual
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
  const plain = (words: string) => words.toLowerCase().replaceAll(/[^\p{L}\p{M}\p{N}]+/gu, '')
  const long = spokenWords(headline).filter((word) => lineLength(word.trim()) > 3)
  const tags = [company, headline, ...long].map(plain)
  return {
    platform: 'instagram',
    handle: plain(company),
    hashtags: [...new Set(tags)].filter((tag) => tag && lineLength(tag) <= 24).slice(0, 3),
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
  const headline = headlineOf(wish, brand.company)
  const { description } = extractExplicitContent(words)
  const [, statNumber, statSuffix] = /(\d[\d.,]*)\s*(%?)/.exec(purpose?.id === 'figure' ? words : '') ?? []
  const usual = purpose?.layouts ?? usualLayouts
  // Halves of a tall page are too narrow for words.
  const isTall = contentType.height > contentType.width * 1.5
  const tall: CompositionLayout[] = [
    'story-native',
    ...usual.filter((layout) => !layout.startsWith('split')),
    'overlay',
  ]
  const layouts = isTall ? [...new Set(tall)].slice(0, usual.length) : usual
  return layouts.map((layout, place) => {
    const colorScheme = schemeOn(brand.colors[place % brand.colors.length] ?? '#ffffff', brand.colors)
    const logo = withoutLogo.has(layout) ? undefined : logoOn(colorScheme.background, brand.logos)
    return {
      layout,
      headline,
      subheadline: description ?? (logo || headline === brand.company ? undefined : brand.company),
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
