import { text, type Text } from '~/packages/core/text'

export type CaptionEffect = 'none' | 'fire' | 'lightning' | 'galaxy'
/** How the word stands out that is being said. */
export type Emphasis = 'none' | 'color' | 'box' | 'size' | 'underline' | 'tilt'

export type CaptionStyle = {
  /** From which look it was made. */
  look: string
  fontFamily?: string
  fontWeight?: string
  textTransform?: 'uppercase' | 'lowercase' | 'none'
  /** Fills the letters in place of their colour, at an angle in degrees. */
  gradient?: { angle: number; from: string; to: string }
  effect: CaptionEffect
  color: string
  /** Of the spoken word, or of the field behind it. */
  accent: string
  emphasis: Emphasis
  /** Around the letters. */
  outline?: string
  /** Behind the whole line. */
  box?: string
  /** Shows few words at a time, the weighty ones large. */
  hasPhrases?: boolean
}

export type LookCategory = 'featured' | 'viral' | 'chaotic' | 'attention' | 'custom'
export type CaptionLook = { name: Text; categories: LookCategory[]; style: CaptionStyle }

/** A look that somebody made of their own, for all their posts. */
export type OwnLook = { id: string; name: string; style: CaptionStyle }

const plain = { fontWeight: '700', effect: 'none', color: '#ffffff', accent: '#ffffff', emphasis: 'color' } as const

const look = (id: string, name: Text, categories: LookCategory[], style: Partial<CaptionStyle>): CaptionLook => ({
  name,
  categories,
  style: { ...plain, look: id, ...style },
})

export const captionLooks: CaptionLook[] = [
  look('plain', text('glinto:captions.look.plain', 'Plain'), ['featured'], { emphasis: 'none' }),
  look('box', text('glinto:captions.look.box', 'Box'), ['featured', 'attention'], {
    box: '#0f172a',
    accent: '#e3bd6c',
  }),
  look('marker', text('glinto:captions.look.marker', 'Marker'), ['viral', 'attention'], {
    emphasis: 'box',
    accent: '#e3bd6c',
  }),
  look('poster', text('glinto:captions.look.poster', 'Poster'), ['viral', 'attention'], {
    fontFamily: 'Anton',
    fontWeight: '400',
    textTransform: 'uppercase',
    accent: '#f0955c',
  }),
  look('kiln', text('glinto:captions.look.kiln', 'Kiln'), ['chaotic'], { effect: 'fire', accent: '#ffb066' }),
  look('cobalt', text('glinto:captions.look.cobalt', 'Cobalt'), ['featured', 'viral'], {
    emphasis: 'box',
    accent: '#2f5793',
    outline: '#16294a',
  }),
  look('typed', text('glinto:captions.look.typed', 'Typed'), ['featured'], {
    fontFamily: 'monospace',
    fontWeight: '400',
    emphasis: 'underline',
  }),
  look('celadon', text('glinto:captions.look.celadon', 'Celadon'), ['featured'], { color: '#c9dccf' }),
  look('sizes', text('glinto:captions.look.sizes', 'Small and large'), ['viral', 'chaotic'], {
    emphasis: 'size',
    hasPhrases: true,
  }),
  look('tilt', text('glinto:captions.look.tilt', 'Tilt'), ['chaotic'], { emphasis: 'tilt', accent: '#f0955c' }),
  look('soft', text('glinto:captions.look.soft', 'Soft'), ['featured'], {
    fontWeight: '500',
    color: 'rgba(255, 255, 255, 0.72)',
  }),
  look('night', text('glinto:captions.look.night', 'Night'), ['chaotic', 'attention'], {
    effect: 'galaxy',
    accent: '#dcd4ff',
  }),
]

export const usualStyle = captionLooks[0]!.style

/** The application's own, for captions without another typeface. */
export const usualFont = 'Golos Text'

/** A look that names no typeface is written in that of the brand. */
export const inBrandFont = (style: CaptionStyle, brandFont: string | undefined): CaptionStyle =>
  brandFont && !style.fontFamily ? { ...style, fontFamily: brandFont } : style
