import type { CSSProperties } from 'react'
import { nearestFamilies } from '~/packages/core/documents/fontNames'
import type { TextRun } from '~/shared/drawing/page/textFields'
import { emojiFamily } from '~/shared/fonts/emojiFamily'

type StyledText = Omit<TextRun, 'text' | 'fill' | 'verticalAlign'> & {
  fill?: unknown
  lineHeight?: number
  wordSpacing?: number
  textStroke?: { width: number; color: string }
}

/** Older texts give the line height in percent. */
export const lineHeightCss = (lineHeight: number): string => String(lineHeight > 10 ? lineHeight / 100 : lineHeight)

/** As styles take it: a name may hold digits, and signs that would end it. A list of names stays one. */
export function familyCss(family: string | undefined): string | undefined {
  const name = family?.replace(/[;{}\\\n]/g, '')
  if (!name || name.includes(',') || /^(["'])[^"']*\1$/.test(name.trim())) return name
  return `"${name.replaceAll('"', String.raw`\22 `)}"`
}

/** A font that is not here gives way to the nearest one. Emoji have their own. */
export function familyStack(family: string | undefined): string | undefined {
  const name = familyCss(family)
  return name && !name.includes(',') ? `${name}, "${emojiFamily}", ${nearestFamilies(name)}` : name
}

/** The look of a run of text; in full for the text as a whole. */
export function textRunStyle(run: StyledText, isFull = false): CSSProperties {
  const { fill, fontWeight, fontStyle, textDecoration, fontSize, fontFamily, letterSpacing, lineHeight } = run
  const { wordSpacing, textStroke } = run
  return {
    color: typeof fill === 'string' ? fill : undefined,
    fontWeight,
    fontStyle,
    textDecoration,
    fontFamily: familyStack(fontFamily),
    fontSize: fontSize ? `${fontSize}px` : undefined,
    letterSpacing: letterSpacing ? `${letterSpacing}em` : undefined,
    lineHeight: lineHeight ? lineHeightCss(lineHeight) : undefined,
    verticalAlign: 'top',
    ...(isFull && wordSpacing ? { wordSpacing: `${wordSpacing}px` } : {}),
    ...(isFull && textStroke ? { WebkitTextStroke: `${textStroke.width}px ${textStroke.color}` } : {}),
  }
}
