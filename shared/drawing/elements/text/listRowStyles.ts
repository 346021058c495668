import type { CSSProperties } from 'react'
import { beginsRight } from '~/packages/core/languages/beginsRight'
import type { CanvasElement } from '~/shared/drawing/page/element'

/** Lengths in pixels; an indent holds for each level. */
export type ListStyle = { indent: number; gap: number; symbolSize: number }

type Row = { index: number; hasMarker: boolean; indentLevel: number; isBlank: boolean; isFromRight: boolean }

/** Whether the signs of a list stand at its right: where its words are read from there, and lie at that side. */
export const isListedFromRight = ({ textAlign = 'left' }: CanvasElement, words: string): boolean =>
  textAlign !== 'left' && beginsRight(words)

export function listStyleOf({ fontSize = 16, listIndent, listGap = 8 }: CanvasElement): ListStyle {
  return { indent: listIndent ?? fontSize * 1.5, gap: listGap, symbolSize: 1 }
}

/** How one paragraph of a list is laid out: its row, its marker and what stands beside it. */
export function listRowStyles(
  element: CanvasElement,
  { indent, gap, symbolSize }: ListStyle,
  { index, hasMarker, indentLevel, isBlank, isFromRight }: Row,
): { row: CSSProperties; marker?: CSSProperties; content: CSSProperties } {
  const { fontSize = 16, paragraphIndents } = element
  const { leftIndent, spaceBefore } = paragraphIndents?.[index] ?? {}
  const spacing = { marginTop: spaceBefore, ...(isFromRight && { direction: 'rtl' as const }) }
  const levelIndent = indent * indentLevel
  return {
    row: isBlank ? { ...spacing, minHeight: '1lh' } : { display: 'flex', alignItems: 'baseline', ...spacing },
    marker: hasMarker
      ? { flex: 'none', marginInlineStart: levelIndent, marginInlineEnd: gap, fontSize: fontSize * symbolSize }
      : undefined,
    content: { flex: 1, minWidth: 0, marginInlineStart: hasMarker || isBlank ? 0 : (leftIndent ?? levelIndent) },
  }
}
