import fontkit from '@cantoo/fontkit'
import type { PDFDocument } from '@cantoo/pdf-lib'
import type { SetLetters } from './placeLetters'

export type Typeface = {
  unitsPerEm: number
  layout: (text: string, features?: { [feature: string]: boolean }) => SetLetters
}

/** The first syllable of a Bengali word with a vowel sign before it, which has no headline there. */
const letter = String.raw`[\u0995-\u09b9\u09dc-\u09df]\u09bc?`
const wordBeginnings = new RegExp(
  String.raw`((?<![\p{L}\p{M}])${letter}(?:\u09cd\u200d?${letter})*[\u09c7\u09c8\u09cb\u09cc][\u0981-\u0983]*)`,
  'u',
)

/** Corrects what the library gets wrong: it takes each syllable of Bengali for the beginning of a word. */
export function withWords<Font extends Typeface>(font: Font): Font {
  const layout = font.layout.bind(font)
  font.layout = (text, features) => {
    if (!/[\u09c7\u09c8\u09cb\u09cc]/.test(text)) return layout(text, features)
    const parts = text.split(wordBeginnings).flatMap((part, at) => {
      return part ? layout(part, at % 2 === 1 ? features : { ...features, init: false }) : []
    })
    return {
      glyphs: parts.flatMap(({ glyphs }) => glyphs),
      positions: parts.flatMap(({ positions }) => positions),
    }
  }
  return font
}

export const openTypeface = (file: Uint8Array): Typeface => withWords(fontkit.create(file) as unknown as Typeface)

/** Reads typefaces for files that are drawn. */
export const pdfFontkit = { create: openTypeface } as unknown as Parameters<PDFDocument['registerFontkit']>[0]
