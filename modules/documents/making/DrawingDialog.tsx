import { Brush, Eraser, Trash2, Undo2 } from 'lucide-react'
import { type PointerEvent, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { drawingToSvgDataUrl, eraseAt, readStrokes, type Stroke } from '~/modules/documents/schema/pictures/drawing'
import { insertImageBlock } from '~/modules/documents/schema/pictures/insertImageBlock'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { Dialog } from '~/shared/ui/Dialog'
import { IconButton } from '~/shared/ui/IconButton'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { ColorButton } from '~/shared/writing/ColorButton'
import { useChosenPicture } from './useChosenPicture'
import { useColorSwatches } from '~/modules/documents/ribbon/useColorSwatches'

const paper = { width: 640, height: 360 }
const ink = '#121a2b'
const eraserRadius = 8

/** A sketch by hand. One that is in the text already is drawn on. */
export function DrawingDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const picture = useChosenPicture(editor)
  const [before] = useState(() => readStrokes(picture.before?.drawingStrokes))
  const [strokes, setStrokes] = useState<Stroke[]>(before)
  /** The strokes before each press: what was rubbed out comes back, too. */
  const [past, setPast] = useState<Stroke[][]>([])
  const [isErasing, setErasing] = useState(false)
  const [color, setColor] = useState(ink)
  const [width, setWidth] = useState('3')
  const swatches = useColorSwatches()
  const isDrawing = useRef(false)

  const pointOf = ({ currentTarget, clientX, clientY }: PointerEvent<SVGSVGElement>) => {
    const box = currentTarget.getBoundingClientRect()
    const scale = paper.width / box.width
    return { x: (clientX - box.left) * scale, y: (clientY - box.top) * scale }
  }
  const save = () => {
    const drawing = drawingToSvgDataUrl(strokes)
    const drawingStrokes = JSON.stringify(strokes)
    const former = drawingToSvgDataUrl(before)
    if (drawing && former) {
      // One that was made larger stays as large.
      const scale = (picture.before?.width ?? former.width) / former.width
      const [wide, high] = [drawing.width, drawing.height].map((length) => Math.round(length * scale))
      picture.change({ ...drawing, width: wide, height: high, drawingStrokes })
    } else if (drawing)
      insertImageBlock(editor, { ...drawing, alt: t('drawDialog.altText', 'Drawing'), drawingStrokes })
    else if (former) picture.remove()
    onClose()
  }
  return (
    <Dialog
      title={t('drawDialog.title', 'Draw')}
      size="lg"
      onClose={onClose}
      action={{ label: t('drawDialog.save', 'Insert into the text'), onClick: save }}
    >
      {/* Asks before a sketch is left. */}
      <input type="hidden" value={strokes === before ? '' : strokes.length} />
      <div className="mb-3 flex flex-wrap items-center gap-2">
        <ColorButton
          icon={Brush}
          label={t('drawDialog.color', 'Color')}
          color={color}
          usual={ink}
          {...swatches}
          onChange={(next) => {
            setColor(next ?? ink)
            setErasing(false)
          }}
          leadBack={() => undefined}
        />
        <SegmentedRadioGroup
          label={t('drawDialog.width', 'Width')}
          hideLabel
          value={width}
          onChange={setWidth}
          options={[
            { value: '3', label: t('drawDialog.fine', 'Fine') },
            { value: '6', label: t('drawDialog.medium', 'Medium') },
            { value: '12', label: t('drawDialog.broad', 'Broad') },
          ]}
        />
        <IconButton
          icon={Eraser}
          label={t('drawDialog.eraser', 'Eraser')}
          aria-pressed={isErasing}
          onClick={() => setErasing(!isErasing)}
        />
        <span className="flex-1" />
        <IconButton
          icon={Undo2}
          label={t('drawDialog.undo', 'Undo the last stroke')}
          disabled={strokes.length + past.length === 0}
          onClick={() => {
            setStrokes(past.at(-1) ?? strokes.slice(0, -1))
            setPast(past.slice(0, -1))
          }}
        />
        <IconButton
          icon={Trash2}
          label={t('drawDialog.clear', 'Start over')}
          disabled={strokes.length === 0}
          onClick={() => {
            setPast([...past, strokes])
            setStrokes([])
          }}
        />
      </div>
      <svg
        role="img"
        aria-label={t('drawDialog.paper', 'Paper to draw on')}
        viewBox={`0 0 ${paper.width} ${paper.height}`}
        className="w-full cursor-crosshair touch-none rounded-md border bg-white"
        onPointerDown={(event) => {
          if (event.button !== 0) return
          event.currentTarget.setPointerCapture(event.pointerId)
          isDrawing.current = true
          setPast([...past, strokes])
          const point = pointOf(event)
          setStrokes(
            isErasing
              ? eraseAt(strokes, point, eraserRadius)
              : [...strokes, { color, width: Number(width), points: [point] }],
          )
        }}
        onPointerMove={(event) => {
          if (!isDrawing.current) return
          const point = pointOf(event)
          if (isErasing) return setStrokes((now) => eraseAt(now, point, eraserRadius))
          return setStrokes((now) =>
            now.map((stroke, index) =>
              index === now.length - 1 ? { ...stroke, points: [...stroke.points, point] } : stroke,
            ),
          )
        }}
        onPointerUp={() => (isDrawing.current = false)}
        onPointerCancel={() => (isDrawing.current = false)}
      >
        {strokes.map((stroke, index) => (
          // oxlint-disable-next-line react/no-array-index-key -- strokes have no other name
          <StrokeLine key={index} stroke={stroke} />
        ))}
      </svg>
    </Dialog>
  )
}

function StrokeLine({ stroke: { color, width, points } }: { stroke: Stroke }) {
  const [first] = points
  if (points.length === 1) return <circle cx={first?.x} cy={first?.y} r={width / 2} fill={color} />
  const line = points.map(({ x, y }) => `${x},${y}`).join(' ')
  return (
    <polyline
      points={line}
      fill="none"
      stroke={color}
      strokeWidth={width}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  )
}
