/*
 * Draws the pen's paths, points and handles as an SVG over the stage. PenLines moves the anchors
 * from photo to screen coordinates first, so that marks and line widths stay the same at every
 * zoom. NextLine works the other way round: it keeps photo coordinates, puts the view into a
 * transform, and writes to its element directly while the pointer moves. Both take their paths to
 * penPathToSvg for the path data.
 */
import { useEffect, useRef } from 'react'
import { useChosenLayers, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { toPhoto } from '~/modules/photos/stage/view'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { placeNode } from '~/shared/drawing/vectors/paths/pathNodes'
import { useObservable } from '~/shared/editor/observable'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { penPaths } from './pen'
import { type PenAnchor, penPathToSvg } from './penPath'

/**
 * The moves after the first are relative. Around 10, 10 with a half of 4 this gives M6 6h8v8h-8z.
 */
const square = ({ x, y }: Point, half: number) => `M${x - half} ${y - half}h${2 * half}v${2 * half}h${-2 * half}z`
/**
 * Two half turns are needed, as SVG draws nothing for an arc that ends where it starts.
 */
const circle = ({ x, y }: Point, half: number) =>
  `M${x - half} ${y}a${half} ${half} 0 1 0 ${2 * half} 0a${half} ${half} 0 1 0 ${-2 * half} 0z`
const mark = (anchor: PenAnchor, half: number) => (anchor.type === 'corner' ? square : circle)(anchor, half)

/** The line from the last point to the pointer. */
function NextLine() {
  // The line is written through the ref instead of state, so moving the pointer does not render
  // anything again.
  const { pen, view } = usePhotoEditor()
  const line = useRef<SVGPathElement>(null)
  useEffect(() => {
    // The listeners belong on the surrounding stage, as the SVG itself takes no pointer events.
    // Without such an element there is no preview.
    const stage = line.current?.closest<HTMLElement>('[role="application"]')
    if (!stage) return undefined
    const follow = ({ clientX, clientY, pointerType, buttons }: PointerEvent) => {
      const { left, top } = stage.getBoundingClientRect()
      const { zoom, x, y } = view.get()
      const { drawn } = pen.get()
      const last = drawn.at(-1)?.anchors.at(-1)
      // Only a mouse with no button pressed hovers. In all other cases the data is empty, which
      // clears the line.
      const isHovering = last && pointerType === 'mouse' && buttons === 0
      const to = toPhoto(view.get(), { x: clientX - left, y: clientY - top })
      // Passing the last point alone gives just the piece from it to the pointer. Its outgoing
      // handle stays, so the preview bends as the next segment will.
      const data = isHovering ? penPathToSvg({ anchors: [{ ...last, handleIn: undefined }], closed: false }, to) : ''
      line.current?.setAttribute('d', data)
      // The data is in photo pixels, so the view is applied here with each move. The non-scaling
      // stroke keeps the line from growing with the zoom.
      line.current?.setAttribute('transform', `translate(${x} ${y}) scale(${zoom})`)
    }
    const hide = () => line.current?.setAttribute('d', '')
    stage.addEventListener('pointermove', follow)
    stage.addEventListener('pointerdown', hide)
    stage.addEventListener('pointerleave', hide)
    return () => {
      stage.removeEventListener('pointermove', follow)
      stage.removeEventListener('pointerdown', hide)
      stage.removeEventListener('pointerleave', hide)
    }
  }, [pen, view])
  return <path ref={line} vectorEffect="non-scaling-stroke" strokeWidth={1.5} />
}

/** The path under the pen, with its points and the handles of the chosen one. */
export function PenLines() {
  const editor = usePhotoEditor()
  const { pen, tool, view, room } = editor
  const { isDrawing, chosen } = useObservable(pen)
  const isShown = useObservable(tool) === 'pen'
  const { zoom, x, y } = useObservable(view)
  const { width, height } = useObservable(room)
  const half = useMatchMedia('(pointer: coarse)') ? 6 : 4
  // The shape in hand is one of them.
  useChosenLayers()
  // This return has to come after all the hooks, as React needs them in the same order at each
  // render.
  if (!isShown) return null
  // With a zoom of 2 and a view shifted by 30, a point at 100 lands at 230.
  const place = (point: Point) => ({ x: point.x * zoom + x, y: point.y * zoom + y })
  const paths = penPaths(editor).map(({ anchors, closed }) => ({
    closed,
    anchors: anchors.map((anchor) => placeNode(anchor, place)),
  }))
  // Marks wholly outside the room are left out, which keeps the path data short for long paths.
  // The lines themselves are drawn whole.
  const isSeen = ({ x: left, y: top }: Point) =>
    left > -half && top > -half && left < width + half && top < height + half
  // While drawing, the last point counts as held. Otherwise it is the chosen one, and a place that
  // no longer exists gives undefined, so no handles are shown.
  const held = isDrawing ? paths.at(-1)?.anchors.at(-1) : chosen && paths[chosen.path]?.anchors[chosen.anchor]
  // A missing handle turns into an empty list and drops out, so a corner may have none or just
  // one.
  const handles = held ? [held.handleIn, held.handleOut].flatMap((handle) => handle ?? []) : []
  const lines = paths.map((path) => penPathToSvg(path)).join('')
  return (
    <svg
      data-pen
      aria-hidden="true"
      className="pointer-events-none absolute inset-0 size-full fill-none stroke-primary"
      strokeWidth={1.5}
    >
      <path d={lines} className="stroke-white" strokeWidth={3} opacity={0.7} />
      <path d={lines} />
      {isDrawing && <NextLine />}
      <path
        d={paths.flatMap(({ anchors }) => anchors.filter(isSeen).map((anchor) => mark(anchor, half))).join('')}
        className="fill-white"
      />
      {held && (
        <>
          <path d={handles.map((handle) => `M${held.x} ${held.y}L${handle.x} ${handle.y}`).join('')} strokeWidth={1} />
          <path d={mark(held, half)} className="fill-primary" />
          <path d={handles.map((handle) => circle(handle, half - 0.5)).join('')} className="fill-white" />
        </>
      )}
    </svg>
  )
}
