import { contrastOf, ensureContrast, readableOn } from '~/packages/core/brand/brandTheme'
import { translations } from '~/packages/core/translations'
import type { Box, NewElement } from '~/shared/drawing/page/element'
import { imageFrameStyle, textBackdropStyle } from './boxStyles'
import type { Alignment, CompositionLayout, CompositionPreview, TextSize } from './compositionPreview'
import { boxed, callToAction, column, drawing, type Maker, row, type Sheet, type TextLook, write } from './pieces'

/** Where a composition has what, told once: its drawing and its elements follow from this. */
export type Layout = {
  /** Where its words stand; all of the page without it. */
  area?: Box
  /** Between the edge and the words, as shares of the shorter side. */
  margin: { sides: number; top?: number; bottom?: number }
  gap: number
  across?: Alignment
  down?: 'top' | 'middle' | 'bottom'
  /** What lies below the words. */
  ground?: NewElement[]
  words: Maker[]
}

type Scale = Pick<TextLook, 'size' | 'lineHeight' | 'spacing' | 'isUpper'>

const headlineScale: Record<TextSize, Scale> = {
  small: { size: 28, lineHeight: 1.25 },
  medium: { size: 36, lineHeight: 1.2, spacing: -0.01 },
  large: { size: 48, lineHeight: 1.1, spacing: -0.02 },
  xlarge: { size: 60, lineHeight: 1.05, spacing: -0.02 },
}
const bodyScale: Record<TextSize, Scale> = {
  small: { size: 14, lineHeight: 1.5 },
  medium: { size: 16, lineHeight: 1.5 },
  large: { size: 20, lineHeight: 1.4 },
  xlarge: { size: 24, lineHeight: 1.35 },
}

/** The usual look of the three texts, which most layouts change. */
function texts(preview: CompositionPreview) {
  const { headline, subheadline, bodyText, typography, colorScheme } = preview
  const { headlineWeight = 700, headlineSize = 'large', bodySize = 'medium' } = typography
  const { text, textSecondary } = colorScheme
  const heading = { font: 'headline', weight: headlineWeight, color: text, ...headlineScale[headlineSize] } as const
  const supporting = { color: textSecondary, ...bodyScale[bodySize] }
  return {
    headline: (look: Partial<TextLook> = {}) => write(headline, { ...heading, ...look }),
    subheadline: (look: Partial<TextLook> = {}) => write(subheadline, { ...supporting, ...look }),
    body: (look: Partial<TextLook> = {}) =>
      write(bodyText, { size: 14, color: textSecondary, lineHeight: 1.5, ...look }),
  }
}

const logoElement = ({ logo }: CompositionPreview, box: Box): NewElement[] =>
  logo
    ? [
        {
          type: 'logo',
          ...box,
          imageSrc: logo.url,
          ...(logo.storageKey && { imageStorageKey: logo.storageKey }),
          imageObjectFit: 'contain',
        },
      ]
    : []

/** The logo over the words, where there is one. */
const signedBy =
  (preview: CompositionPreview): Maker =>
  (...room) => {
    const [logo] = logoElement(preview, { x: 0, y: 0, width: 88, height: 32 })
    return logo && drawing(88, 32, logo)(...room)
  }

/**
 * The place for a picture: until somebody chooses one, it has the brand's colours and its logo. What stands at its lower edge
 * keeps its room.
 */
function pictureArea(preview: CompositionPreview, area: Box, { radius = 0, below = 0 } = {}): NewElement[] {
  const { accent, background } = preview.colorScheme
  const height = area.height - below
  const inMiddle = (share: number): Box => {
    const length = Math.min(area.width, height) * share
    return {
      x: area.x + (area.width - length) / 2,
      y: area.y + (height - length) / 2,
      width: length,
      height: length,
    }
  }
  return [
    {
      // In the editor a picture that is dropped on it fills it.
      type: 'clip-frame',
      ...area,
      borderRadius: radius,
      clipFrameConfig: {
        shape: 'rectangle',
        hasImage: false,
        imageObjectFit: 'cover',
        placeholderFill: accent,
        placeholderIconOpacity: 0,
      },
    },
    ...(preview.logo ? [{ type: 'circle' as const, ...inMiddle(0.64), fill: background }] : []),
    ...logoElement(preview, inMiddle(0.4)),
  ]
}

function framedPicture(preview: CompositionPreview, box: Box): NewElement[] {
  const { edge = 0, bottom = edge, look, radius = 0 } = imageFrameStyle(preview.imageFrame) ?? {}
  const inner = { ...box, x: box.x + edge, y: box.y + edge }
  const size = { width: box.width - 2 * edge, height: box.height - edge - bottom }
  return [
    ...(look ? [{ type: 'rectangle' as const, ...box, ...look }] : []),
    ...pictureArea(preview, { ...inner, ...size }, { radius }),
  ]
}

const whole = ({ width, height }: Sheet): Box => ({ x: 0, y: 0, width, height })

const initialsOf = (name: string) =>
  name
    .split(' ')
    .map((word) => word.charAt(0))
    .join('')
    .toUpperCase()
    .slice(0, 2)

function authorRow(preview: CompositionPreview): Maker {
  const { colorScheme, authorTitle } = preview
  const name =
    preview.authorName || preview.subheadline || translations.t('studio:compositions.customer', 'Happy Customer')
  const { accent, text } = colorScheme
  const initials: Maker = (sheet, _, align) => {
    const letters = write(initialsOf(name), { size: 16, weight: 700, color: '#ffffff', lineHeight: 1.2 })
    const piece = letters({ ...sheet, shrink: 1 }, 48, align)
    const disc: NewElement = { type: 'circle', width: 48, height: 48, fill: accent }
    return {
      width: 48,
      height: 48,
      at: (x, y) => [{ ...disc, x, y }, ...(piece?.at(x, y + (48 - piece.height) / 2) ?? [])],
    }
  }
  const words: Maker = (sheet, room) => {
    const lines = [
      write(name, { size: 15, weight: 600, color: text, isTight: true }),
      write(authorTitle, { size: 13, color: text, opacity: 0.7, isTight: true }),
    ]
    const widths = lines.map((line) => line(sheet, room, 'left')?.width ?? 0)
    return column(lines, 0)(sheet, Math.max(...widths), 'left')
  }
  return row([(sheet) => initials(sheet, 48, 'center'), (sheet, room) => words(sheet, room - 60, 'left')], 12, {
    above: 8,
  })
}

const stars = write('★★★★★', { size: 24, color: '#fbbf24', lineHeight: 1.2, isTight: true })

const split =
  (isLeft: boolean) =>
  (preview: CompositionPreview, sheet: Sheet): Layout => {
    const { headline, subheadline, body } = texts(preview)
    const half = { y: 0, width: sheet.width / 2, height: sheet.height }
    const [left, right] = [0, sheet.width / 2]
    return {
      area: { ...half, x: isLeft ? right : left },
      margin: { sides: 0.07 },
      gap: 16,
      across: 'left',
      ground: framedPicture(preview, { ...half, x: isLeft ? left : right }),
      words: [headline(), subheadline(), body(), callToAction(preview, { above: 8, size: 14, padding: [10, 20] })],
    }
  }

type Describe = (preview: CompositionPreview, sheet: Sheet) => Layout

/** The call to action where the accent lies behind it. */
function onAccent(preview: CompositionPreview, text: string): CompositionPreview {
  const { accent, ctaBackground: own, background } = preview.colorScheme
  const ctaBackground = contrastOf(own, accent) >= 1.5 ? own : background
  return {
    ...preview,
    colorScheme: { ...preview.colorScheme, text, ctaBackground, ctaText: readableOn(ctaBackground) },
  }
}

const onPicture = { enabled: true, offsetX: 0, offsetY: 2, blur: 20, color: '#00000080' }

const layouts: Record<CompositionLayout, Describe> = {
  'ai-composition': (preview) => {
    const { headline, subheadline, body } = texts(preview)
    return {
      margin: { sides: 0.1 },
      gap: 24,
      words: [
        signedBy(preview),
        headline(),
        subheadline({ most: 0.8 }),
        body({ most: 0.7, opacity: 0.85 }),
        callToAction(preview),
      ],
    }
  },
  'photo-hero': (preview, sheet) => {
    const { headline, subheadline } = texts(preview)
    // White words can be read on it, whatever the brand's colour.
    const accent = ensureContrast(preview.colorScheme.accent, '#ffffff')
    const dark = { ...preview, colorScheme: { ...preview.colorScheme, accent } }
    const shade = 'linear-gradient(0deg, rgba(0,0,0,0.7) 0%, rgba(0,0,0,0.3) 40%, rgba(0,0,0,0) 70%)'
    return {
      margin: { sides: 0.08, bottom: 0.12 },
      gap: 0,
      down: 'bottom',
      ground: [
        ...pictureArea(dark, whole(sheet), { below: sheet.height * 0.5 }),
        { type: 'rectangle', ...whole(sheet), fill: shade },
      ],
      words: [
        headline({ color: '#ffffff', most: 0.9, shadow: onPicture }),
        subheadline({ color: '#ffffff', most: 0.9, opacity: 0.9, above: 16 }),
        callToAction(onAccent(dark, '#ffffff'), { above: 24 }),
      ],
    }
  },
  testimonial: (preview) => ({
    margin: { sides: 0.1 },
    gap: 24,
    across: preview.contentAlignment,
    words: [
      stars,
      write(`“${preview.headline}”`, {
        font: 'headline',
        size: 24,
        weight: 500,
        lineHeight: 1.5,
        isItalic: true,
        color: preview.colorScheme.text,
      }),
      authorRow(preview),
    ],
  }),
  'stat-highlight': (preview) => {
    const { headline, statNumber, statPrefix, statSuffix, statLabel, subheadline, colorScheme } = preview
    const { accent: color, text } = colorScheme
    const figure = { font: 'headline', weight: 900, lineHeight: 1, color, isTight: true } as const
    return {
      margin: { sides: 0.1 },
      gap: 16,
      words: [
        row(
          [
            write(statPrefix, { ...figure, size: 48 }),
            write(statNumber || headline, { ...figure, size: 96 }),
            write(statSuffix, { ...figure, size: 48 }),
          ],
          4,
          { isOnLine: true },
        ),
        write(statLabel || subheadline, { size: 24, weight: 600, isUpper: true, spacing: 2 / 24, color: text }),
        texts(preview).body({ size: 16, most: 0.8, above: 8 }),
      ],
    }
  },
  minimal: (preview) => {
    const { headline, subheadline } = texts(preview)
    return {
      margin: { sides: 0.15 },
      gap: 20,
      across: preview.contentAlignment,
      words: [
        signedBy(preview),
        headline({ size: 28, lineHeight: 1.4, weight: 500, spacing: 0.02 }),
        subheadline({ size: 14, spacing: 0.01 }),
        callToAction(preview, { above: 16, size: 14, padding: [10, 24] }),
      ],
    }
  },
  bold: (preview) => {
    const { headline, subheadline } = texts(preview)
    return {
      margin: { sides: 0.08 },
      gap: 24,
      words: [
        headline({ size: 72, lineHeight: 1, weight: 800, isUpper: true, spacing: -0.02 }),
        subheadline({ size: 20, weight: 500 }),
        callToAction(preview, { above: 16, size: 18, padding: [16, 40] }),
      ],
    }
  },
  'quote-card': (preview, sheet) => {
    const { accent, background, text: color } = preview.colorScheme
    const inset = 28
    const card = { x: inset, y: inset, width: sheet.width - 2 * inset, height: sheet.height - 2 * inset }
    const { headline, subheadline } = texts(preview)
    return {
      margin: { sides: 0.16 },
      gap: 16,
      across: 'left',
      ground: [
        { type: 'rectangle', ...whole(sheet), fill: accent },
        { type: 'rectangle', ...card, fill: background, borderRadius: 16 },
      ],
      words: [
        write('“', { font: 'headline', size: 96, weight: 800, lineHeight: 0.7, color: accent }),
        headline({ size: 30, lineHeight: 1.3, weight: 600 }),
        preview.authorName ? write(preview.authorName, { size: 15, weight: 600, color }) : subheadline(),
      ],
    }
  },
  'product-showcase': (preview, sheet) => {
    const { headline, subheadline } = texts(preview)
    const isWide = sheet.width > sheet.height * 1.3
    const room = isWide
      ? { width: sheet.width / 2, height: sheet.height }
      : { width: sheet.width, height: sheet.height * 0.56 }
    const inset = 24
    const rest = isWide
      ? { x: room.width, y: 0, width: sheet.width - room.width, height: sheet.height }
      : { x: 0, y: room.height, width: sheet.width, height: sheet.height - room.height }
    const picture = {
      x: inset,
      y: inset,
      width: room.width - 2 * inset,
      height: room.height - (isWide ? 2 : 1) * inset,
    }
    return {
      area: rest,
      margin: { sides: 0.06 },
      gap: 10,
      ground: framedPicture({ ...preview, imageFrame: preview.imageFrame ?? 'rounded-corners' }, picture),
      words: [
        headline({ size: 30, lineHeight: 1.15 }),
        subheadline({ size: 15 }),
        callToAction(preview, { above: 4, size: 14, padding: [10, 24] }),
      ],
    }
  },
  'announcement-banner': (preview) => {
    const { subheadline, body } = texts(preview)
    const { accent } = preview.colorScheme
    const words = write(preview.headline, {
      font: 'headline',
      size: 40,
      lineHeight: 1.1,
      weight: 800,
      color: readableOn(accent),
    })
    return {
      margin: { sides: 0.07 },
      gap: 20,
      words: [
        signedBy(preview),
        boxed(words, [24, 20], { fill: accent, borderRadius: 4 }),
        subheadline({ size: 18, weight: 500 }),
        body({ most: 0.8 }),
        callToAction(preview),
      ],
    }
  },
  'story-native': (preview, sheet) => {
    const { headline, subheadline } = texts(preview)
    const top = sheet.height * 0.48
    const picture = { x: 0, y: top, width: sheet.width, height: sheet.height - top }
    return {
      // The handle stands above the words.
      area: { x: 0, y: 0, width: sheet.width, height: top },
      margin: { sides: 0.09, top: 0.16, bottom: 0.05 },
      gap: 14,
      across: 'left',
      down: 'top',
      // Hashtags and the hint to swipe lie below.
      ground: pictureArea(preview, picture, { below: preview.social ? 110 : 0 }),
      words: [
        headline({ size: 48, lineHeight: 1.05 }),
        subheadline({ size: 18 }),
        callToAction({ ...preview, ctaStyle: preview.ctaStyle ?? 'pill' }, { above: 6, size: 15, padding: [10, 24] }),
      ],
    }
  },
  'event-poster': (preview, sheet) => {
    const { headline, subheadline, body } = texts(preview)
    const { accent, text } = preview.colorScheme
    const disc = Math.min(sheet.width, sheet.height) * 0.9
    const line: NewElement = { type: 'rectangle', width: 64, height: 4, fill: text }
    return {
      margin: { sides: 0.09 },
      gap: 14,
      across: 'left',
      down: 'bottom',
      ground: [
        {
          type: 'circle',
          x: sheet.width - disc * 0.7,
          y: -disc * 0.4,
          width: disc,
          height: disc,
          fill: accent,
          // A long headline reaches into it.
          ...(contrastOf(text, accent) < 3 && { opacity: 0.3 }),
        },
      ],
      words: [
        headline({ size: 54, lineHeight: 1, weight: 800, isUpper: true, spacing: -0.01 }),
        drawing(64, 4, line),
        subheadline({ size: 18, weight: 600 }),
        body(),
        callToAction(preview, { above: 4, size: 14, padding: [10, 22] }),
      ],
    }
  },
  overlay: (preview, sheet) => {
    const { background, text, accent } = preview.colorScheme
    const { beyond, look } = textBackdropStyle(preview.textBackdrop, background)
    const isOpen = look.fill === 'transparent'
    const color = isOpen ? readableOn(accent) : text
    const style = isOpen ? textBackdropStyle(preview.textBackdrop, color) : { beyond, look }
    const { headline, subheadline } = texts(preview)
    const words = [headline({ size: 36, color }), subheadline({ color })]
    return {
      margin: { sides: 0.08 },
      gap: 20,
      down: 'bottom',
      ground: pictureArea(preview, whole(sheet), { below: sheet.height * 0.5 }),
      words: [boxed(column(words, 8), style.beyond, style.look), callToAction(onAccent(preview, readableOn(accent)))],
    }
  },
  'split-left': split(true),
  'split-right': split(false),
}

const isKnown = (layout: string): layout is CompositionLayout => Object.hasOwn(layouts, layout)

export const layoutOf = (preview: CompositionPreview, sheet: Sheet): Layout =>
  layouts[isKnown(preview.layout) ? preview.layout : 'ai-composition'](preview, sheet)
