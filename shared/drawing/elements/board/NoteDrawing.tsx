import type { ReactNode } from 'react'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { LabelDrawing } from '~/shared/drawing/elements/text/LabelDrawing'
import { paintToCss } from '~/shared/drawing/paint/cssGradients'

type Props = {
  element: CanvasElement
  /** While its words are written, the field for them. */
  field?: ReactNode
}

/** A piece of paper with a few words. It keeps its colour wherever it is seen. */
export function NoteDrawing({ element, field }: Props) {
  return (
    <div
      className="absolute inset-0 rounded-[3px] shadow-[0_1px_2px_rgb(15_23_42/0.16),0_4px_10px_rgb(15_23_42/0.08)]"
      style={{ background: element.stickyColor ?? paintToCss(element.fill, element) }}
    >
      <LabelDrawing element={element} field={field} />
    </div>
  )
}
