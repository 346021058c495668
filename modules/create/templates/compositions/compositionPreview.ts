import type { BrandLogo } from '~/shared/brand/brandLogos'

export const compositionLayouts = [
  'ai-composition',
  'photo-hero',
  'testimonial',
  'stat-highlight',
  'minimal',
  'bold',
  'quote-card',
  'product-showcase',
  'announcement-banner',
  'story-native',
  'event-poster',
  'overlay',
  'split-left',
  'split-right',
] as const

export type CompositionLayout = (typeof compositionLayouts)[number]

export const alignments = ['left', 'center', 'right'] as const
export type Alignment = (typeof alignments)[number]

export const textSizes = ['small', 'medium', 'large', 'xlarge'] as const
export type TextSize = (typeof textSizes)[number]

/** An element with a place of its own. Places and sizes are shares of the page in percent. */
export type FreeElement = {
  id?: string
  /** Higher ones lie above. */
  zIndex?: number
  type: 'text' | 'rectangle' | 'circle' | 'logo'
  x: number
  y: number
  width: number
  height: number
  text?: string
  /** In which of the two typefaces. */
  role?: 'headline' | 'body'
  fontSize?: number
  weight?: number
  align?: Alignment
  color?: string
  opacity?: number
  radius?: number
}

export type DecorativeElement = {
  type: string
  position: string
  /** That of the accents without it. */
  color?: string
  content?: string
  style?: string
}

export type SocialDetails = {
  handle?: string
  hashtags?: string[]
  platform?: string
  showSwipeIndicator?: boolean
}

/** What a design is to say, and how it looks: from it come its drawing and its elements. */
export type CompositionPreview = {
  /** One that nobody knows is drawn as the first. */
  layout: string
  /** Take the place of all else. */
  elements?: FreeElement[]
  headline: string
  subheadline?: string
  bodyText?: string
  cta?: string
  ctaStyle?: string
  contentAlignment?: Alignment
  typography: {
    headlineFont?: string
    bodyFont?: string
    headlineWeight?: number
    headlineSize?: TextSize
    bodySize?: TextSize
  }
  colorScheme: {
    background: string
    text: string
    textSecondary: string
    accent: string
    ctaBackground: string
    ctaText: string
  }
  authorName?: string
  authorTitle?: string
  statPrefix?: string
  statNumber?: string
  statSuffix?: string
  statLabel?: string
  /** What lies behind the words of a text on a picture, and around a picture. */
  textBackdrop?: string
  imageFrame?: string
  logo?: Pick<BrandLogo, 'url' | 'storageKey'>
  decorations?: DecorativeElement[]
  social?: SocialDetails
}
