import type { Place, Wrap } from '~/modules/documents/schema/pictures/pictureMarkup'
import { readColor } from '~/packages/core/brand/readColor'

export type TextBoxAttributes = {
  width: number
  height: number
  /** From its place in the text, for a box before or behind it. */
  offsetX: number
  offsetY: number
  borderWidth: number
  borderStyle: string
  borderColor: string
  /** Empty where what lies below shows through. */
  fillColor: string
  wrap: Wrap
  position: Place | 'normal'
}

export const usualTextBox: TextBoxAttributes = {
  width: 240,
  height: 64,
  offsetX: 0,
  offsetY: 0,
  borderWidth: 1,
  borderStyle: 'solid',
  borderColor: '#8a909c',
  fillColor: '#ffffff',
  wrap: 'infront',
  position: 'left',
}

/** What a text box and the room for its text look like. Only colours and numbers reach their style. */
export function textBoxStyles(box: TextBoxAttributes): { box: string; body: string } {
  const { width, height, offsetX, offsetY, borderWidth, borderStyle, borderColor, fillColor } = box
  const line = /^(dashed|dotted)$/.test(borderStyle) ? borderStyle : 'solid'
  const hasLine = borderStyle !== 'none' && borderWidth > 0
  return {
    box: `--x: ${offsetX}px; --y: ${offsetY}px`,
    body: [
      `width: ${width}px`,
      // It grows with what is written in it.
      `min-height: ${height}px`,
      `border: ${hasLine ? `${borderWidth}px ${line} ${readColor(borderColor) ?? '#000000'}` : 'none'}`,
      `background: ${readColor(fillColor) ?? 'transparent'}`,
    ].join('; '),
  }
}
