import type { CSSProperties } from 'react'
import type { TextStyleKey } from '~/packages/core/brand/brandKitEdits'
import { type Text, text } from '~/packages/core/text'
import type { BrandTypographyStyle } from './brandKits'

export const textStyleNames: Record<TextStyleKey, Text> = {
  h1: text('editor:kitStyle.h1', 'Heading 1'),
  h2: text('editor:kitStyle.h2', 'Heading 2'),
  h3: text('editor:kitStyle.h3', 'Heading 3'),
  subtitle: text('editor:kitStyle.subtitle', 'Subtitle'),
  body: text('editor:kitStyle.body', 'Body'),
  caption: text('editor:kitStyle.caption', 'Caption'),
}

/** A text style as it looks in a preview, however the name of its typeface is written. */
export const brandTypographyToCss = (style: Omit<BrandTypographyStyle, 'key'>): CSSProperties => ({
  fontFamily: style.fontFamily && `"${style.fontFamily.replace(/["\\\n]/g, '')}", system-ui, sans-serif`,
  fontWeight: style.fontWeight,
  fontSize: style.fontSize !== undefined ? `${style.fontSize}px` : undefined,
  lineHeight: style.lineHeight,
  letterSpacing: style.letterSpacing !== undefined ? `${style.letterSpacing}em` : undefined,
  textTransform: style.textTransform as CSSProperties['textTransform'],
  fontStyle: style.italic ? 'italic' : undefined,
  color: style.color,
})
