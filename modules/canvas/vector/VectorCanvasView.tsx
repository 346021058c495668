import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { MakeElement } from '~/modules/canvas/stage/gestures/drawGesture'
import { listenToPointers } from '~/modules/canvas/stage/gestures/pointerInput'
import { StageOverlay } from '~/modules/canvas/stage/overlays/StageOverlay'
import '~/modules/canvas/stage/stage.css'
import type { StageView } from '~/modules/canvas/stage/stageView'
import { useStageCursor } from '~/modules/canvas/stage/useToolCursor'
import { plainInk } from '~/modules/exchange/services/drawn/inks'
import { paper } from '~/shared/drawing/page/framedPage'
import { stageMark } from '~/shared/editor/frame/goOnAtStage'
import { useStillStage } from '~/shared/editor/frame/useStillStage'
import { usePart } from '~/shared/editor/observable'
import { elementsUnder } from './elementsUnder'
import { createFramePictures, type FramePictures } from './framePictures'
import { keepFramePictures } from './keepFramePictures'
import { LiveElements } from './LiveElements'
import { StillFrames } from './StillFrames'
import { VectorRenderer } from './VectorRenderer'

type Props = { view: StageView; onMake: MakeElement }

function startRenderer(view: StageView, canvas: HTMLCanvasElement, frames: FramePictures): VectorRenderer | undefined {
  try {
    const { color, cover } = plainInk(paper)
    return new VectorRenderer(view, canvas, [color.r, color.g, color.b, cover], frames)
  } catch (error) {
    console.warn('The canvas can’t be drawn here:', error)
    return undefined
  }
}

/** The surface of a canvas that goes on in all directions: thousands of shapes, drawn by the graphics card. */
export function VectorCanvasView({ view, onMake }: Props) {
  const { t } = useTranslation('editor')
  const { state } = view.design
  const pageId = usePart(state, (now) => now.pageId)
  const cursor = useStageCursor(view.design)
  const viewport = useRef<HTMLDivElement>(null)
  const surface = useRef<HTMLDivElement>(null)
  const canvas = useRef<HTMLCanvasElement>(null)
  const [turn, setTurn] = useState(0)
  const [renderer, setRenderer] = useState<VectorRenderer | 'none'>()
  const { designId, effectiveWorkspaceId: workspaceId, hasAccount } = useCanvasEditor()
  const [frames] = useState(() => createFramePictures({ designId, workspaceId, hasAccount }))

  useLayoutEffect(() => {
    const [outer, inner] = [viewport.current, surface.current]
    return outer && inner ? view.attach(outer, inner) : undefined
  }, [view])
  useLayoutEffect(() => view.open(), [view, pageId])
  useLayoutEffect(() => view.findElements((_, world) => elementsUnder(view, world)), [view])
  useLayoutEffect(() => {
    return viewport.current ? listenToPointers(view, viewport.current, onMake) : undefined
  }, [view, onMake])
  useStillStage(viewport, (x, y) => view.design.camera.moveBy(x, y))
  useEffect(() => {
    const surface = canvas.current
    if (!surface) return undefined
    const made = startRenderer(view, surface, frames)
    setRenderer(made ?? 'none')
    view.design.update({ cannotDraw: !made })
    const stop = made && view.onFrame(() => made.draw())
    const stopKeeping =
      made && hasAccount && !view.design.isReadOnly ? keepFramePictures(view, made, frames) : undefined
    // A machine that has slept may have forgotten all pictures.
    const begin = () => setTurn((before) => before + 1)
    const wait = (event: Event) => event.preventDefault()
    surface.addEventListener('webglcontextlost', wait)
    surface.addEventListener('webglcontextrestored', begin)
    return () => {
      surface.removeEventListener('webglcontextlost', wait)
      surface.removeEventListener('webglcontextrestored', begin)
      stop?.()
      stopKeeping?.()
      made?.destroy()
    }
  }, [view, turn, frames, hasAccount])

  if (renderer === 'none') return <StillFrames view={view} />
  return (
    <div
      ref={viewport}
      {...stageMark}
      role="application"
      aria-label={t('stage.label', 'Page')}
      style={{ cursor, background: paper }}
      className="absolute inset-0 touch-none overflow-hidden outline-none select-none"
    >
      <canvas ref={canvas} className="pointer-events-none absolute inset-0 size-full" />
      <div ref={surface} dir="ltr" className="canvas-page absolute top-0 left-0 origin-top-left text-left">
        {renderer && <LiveElements view={view} renderer={renderer} />}
      </div>
      <StageOverlay view={view} />
    </div>
  )
}
