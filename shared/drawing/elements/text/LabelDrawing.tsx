import type { CanvasElement } from '~/shared/drawing/page/element'
import { TextDrawing } from './TextDrawing'

type Props = { element: CanvasElement; padding?: number }

/** Text in the middle of a shape or a note; the fill is the ground's, so the letters are dark. */
export function LabelDrawing({ element, padding = 8 }: Props) {
  if (!element.text && !element.richText) return null
  const text = { ...element, fill: '#1e293b', textAlign: element.textAlign ?? ('center' as const), textBoxPadding: 0 }
  return (
    <div className="absolute inset-0 flex items-center overflow-hidden" style={{ padding }}>
      <div className="w-full">
        <TextDrawing element={text} />
      </div>
    </div>
  )
}
