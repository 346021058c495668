import type { CSSProperties } from 'react'
import type { TextPathKind } from '~/shared/drawing/elements/text/textPath'

/** Text of one style. A run of "\n" stands between paragraphs. */
export type TextRun = {
  text: string
  fill?: string
  fontWeight?: string | number
  fontStyle?: string
  fontSize?: number
  fontFamily?: string
  letterSpacing?: number
  textDecoration?: string
  highlightColor?: string
  /** Above or below the line, as in x² and H₂O. */
  verticalAlign?: 'super' | 'sub'
}

/** Text of one style beside a plain `content`, as older designs have it. */
export type ContentRun = {
  text: string
  fontFamily?: string
  fontWeight?: string | number
  fontStyle?: string
  fontSize?: number
  color?: string
}

export type ParagraphIndent = { leftIndent?: number; spaceBefore?: number }

export type ListType = 'bullet' | 'ordered'

export type TextFields = {
  /** Markup with inline styles: the source of truth where it is there. `text` and `content` follow from it. */
  richText?: string
  text?: string
  content?: TextRun[] | string
  contentRuns?: ContentRun[]

  fontFamily?: string
  fontSize?: number
  /** The size before letters became smaller for longer words, which holds for as long as they are as large as `to` says. */
  fittedSize?: { from: number; to: number }
  fontWeight?: string | number
  fontStyle?: string
  fontStretch?: string
  fontVariantCaps?: CSSProperties['fontVariantCaps']
  fontVariationWeight?: number
  fontVariationWidth?: number
  fontVariationSlant?: number
  fontVariationItalic?: number
  fontVariationOpticalSize?: number
  fontVariationCustomAxes?: Record<string, number>

  /** In em. */
  letterSpacing?: number
  wordSpacing?: number
  /** A multiple of the font size. */
  lineHeight?: number
  textStroke?: { width: number; color: string }
  textShadow?: string

  textDecoration?: string
  underlineStyle?: CSSProperties['textDecorationStyle']
  strikethroughStyle?: CSSProperties['textDecorationStyle']
  textTransform?: CSSProperties['textTransform']
  textBackgroundColor?: string
  highlightPadding?: number
  highlightRadius?: number

  textAlign?: 'left' | 'center' | 'right' | 'justify'
  verticalAlign?: string
  textResize?: string
  autoHeight?: boolean
  noWrap?: boolean
  /** What is to be written there. Only who edits the design sees it, for as long as there are no words. */
  hint?: string
  paragraphIndents?: ParagraphIndent[]
  textBoxPadding?: number

  /** The curve along which the text runs; straight lines without one. */
  textPath?: TextPathKind
  /** In percent. */
  textPathCurvature?: number
  /** A path of their own. */
  textPathData?: string

  /** Boxes with the same one share a text, which runs through them in their order. */
  textThreadId?: string
  textThreadOrder?: number
  /** Whether its first words end the last paragraph of the box before. */
  textThreadContinues?: boolean
  /** What follows the last box and has no room in any. */
  textThreadRest?: { markup: string; continues: boolean }

  /** What the text follows for as long as it says what was taken from there last. */
  companyField?: string
  /** The primary one without it. */
  companyEntityId?: string
  brandAssetSnapshot?: string

  workspaceFontId?: string
  paragraphStyleId?: string
  /** The text style of a brand kit that the text follows, and what it took from there last: what was changed since stays. */
  brandKitId?: string
  brandTypographyKey?: string
  brandTypographySnapshot?: object

  listType?: ListType
  bulletStyle?: string
  orderedStyle?: string
  lineBullets?: boolean[]
  lineListTypes?: ListType[]
  lineIndentLevels?: number[]
  listIndent?: number
  listGap?: number

  /** Pieces of the text that older templates fill in; `tag` names the field of the workspace that says what. */
  legacyPlaceholders?: { originalText: string; placeholderId?: string; tag?: string }[]
}
