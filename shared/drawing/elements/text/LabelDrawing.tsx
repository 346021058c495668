import type { ReactNode } from 'react'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { TextDrawing } from './TextDrawing'

type Props = {
  element: CanvasElement
  /** While it is written, the field for it. */
  field?: ReactNode
}

/** The words of a shape or a note as a text of their own: the fill is the ground's, so the letters are dark. */
export const labelOf = (element: CanvasElement): CanvasElement => ({
  ...element,
  fill: '#1e293b',
  textAlign: element.textAlign ?? 'center',
  textBoxPadding: 0,
})

/** Between the words and the edge of a shape or a note. */
export const labelPadding = ({ type }: CanvasElement): number => (type === 'sticky' ? 14 : 8)

/** Text in the middle of a shape or a note. */
export function LabelDrawing({ element, field }: Props) {
  if (!element.text && !element.richText && !field) return null
  return (
    <div className="absolute inset-0 flex items-center overflow-hidden" style={{ padding: labelPadding(element) }}>
      <div className="w-full">{field ?? <TextDrawing element={labelOf(element)} />}</div>
    </div>
  )
}
