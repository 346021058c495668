/*
 * Sets a text along an SVG curve: the path goes into `defs` under an id, and a `textPath` refers
 * to it and carries one `tspan` per run. The alignment of the element decides where on the path
 * the words are anchored, and each run falls back to the colour of the whole.
 */
import { useId } from 'react'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { TextRun } from '~/shared/drawing/page/textFields'
import { textPathData, withRoomBeyond } from './textPath'
import { textRunStyle } from './textRunStyle'

const anchors = { center: ['50%', 'middle'], right: ['100%', 'end'] } as const

/** A text that runs along a curve. Its words keep the looks of their own. */
export function BentText({ element }: { element: CanvasElement }) {
  // An id of its own for each instance, since `href` looks in the whole document and would
  // otherwise find the curve of another text.
  const id = useId()
  const { width = 0, height = 0, textPath, textPathCurvature, textPathData: own, content, text = '' } = element
  const { textAlign, fill } = element
  // Left, justified and unset alignments have no entry in `anchors`, so they begin at the start of
  // the path.
  const [startOffset, textAnchor] = anchors[textAlign as 'center'] ?? ['0%', 'start']
  const runs: TextRun[] = Array.isArray(content) && content.length ? content : [{ text }]
  const color = typeof fill === 'string' ? fill : 'currentColor'
  const curve = textPathData(textPath, width, height, own, textPathCurvature)
  return (
    <svg width={width} height={height} overflow="visible" className="block">
      <defs>
        <path id={id} d={withRoomBeyond(curve, textAlign)} />
      </defs>
      <text fill={color} textAnchor={textAnchor} style={{ whiteSpace: 'pre' }}>
        <textPath href={`#${id}`} startOffset={startOffset}>
          {runs.map((run, index) => (
            <tspan key={index} style={{ ...textRunStyle(run), verticalAlign: undefined }} fill={run.fill ?? color}>
              {run.text.replaceAll('\n', ' ')}
            </tspan>
          ))}
        </textPath>
      </text>
    </svg>
  )
}
