import type { PointerEvent } from 'react'
import { canDistort, moveCorner } from '~/modules/photos/document/distort'
import { changeChosen, resizeTo } from '~/modules/photos/document/layerCommands'
import type { Handle } from '~/modules/photos/grids/layoutGrids'
import { snapResize } from '~/modules/photos/grids/snapping'
import { boxAround, isLocked, turnLayer } from '~/modules/photos/model/layerTree'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { inTurnedFrame, middleOf, turn, turnedCorners } from '~/modules/photos/model/turned'
import { type PhotoEditor, useChosenLayers, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { setTextWidth } from '~/modules/photos/text/textCommands'
import { text } from '~/packages/core/text'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { useObservable } from '~/shared/editor/observable'
import { followHandle, pointOf } from './followHandle'
import { DiamondHandle, RotateHandle, SquareHandle } from './Handles'
import { dragHandle, handles, placeOfHandle, resizeCursor } from './resizing'
import { toStage } from './view'

const base = 3.5
const rotateAway = 26

function resize(editor: PhotoEditor, event: PointerEvent<SVGElement>, layer: PhotoLayer, handle: Handle): void {
  const { photo } = editor
  const start = photo.content.get()
  const { bounds, id, rotation = 0, textData } = layer
  const from = turn(pointOf(editor, event), middleOf(bounds), -rotation)
  const isSide = handle.length === 1
  const setsWidth = textData && isSide && (textData.vertical ? 'ns' : 'ew').includes(handle)
  followHandle(editor, event, (at, { shiftKey, altKey, pointerType }) => {
    const to = turn(at, middleOf(bounds), -rotation)
    const isEven = shiftKey || (!setsWidth && textData !== undefined) || (pointerType === 'touch' && !isSide)
    const dragged = dragHandle(bounds, handle, to.x - from.x, to.y - from.y, { isEven, isFromMiddle: altKey })
    const isSnapping = !rotation && !altKey && !isEven
    const box = inTurnedFrame(bounds, isSnapping ? snapResize(editor, bounds, dragged, handle) : dragged, rotation)
    photo.runLive(setsWidth ? setTextWidth(start, id, box) : resizeTo(start, id, box), new Set([id]))
  })
}

function rotate(editor: PhotoEditor, event: PointerEvent<SVGElement>, layer: PhotoLayer): void {
  const { photo } = editor
  const start = photo.content.get()
  const { id, rotation = 0 } = layer
  const middle = middleOf(layer.bounds)
  const angleOf = ({ x, y }: Point) => (Math.atan2(y - middle.y, x - middle.x) * 180) / Math.PI
  const from = angleOf(pointOf(editor, event))
  followHandle(editor, event, (at, { shiftKey }) => {
    const free = rotation + angleOf(at) - from
    const to = shiftKey ? Math.round(free / 15) * 15 : Math.round(free * 10) / 10
    const label = text('photos:step.rotate', 'Rotate')
    photo.runLive(
      changeChosen(start, new Set([id]), label, (one) => turnLayer(one, middle, to - rotation)),
      new Set([id]),
    )
  })
}

/** The corners of a layer, each of which can be drawn apart. */
function Corners({ layer, canChange }: { layer: PhotoLayer; canChange: boolean }) {
  const editor = usePhotoEditor()
  const { photo } = editor
  const shown = useObservable(editor.view)
  const corners = (layer.warpCorners ?? turnedCorners(layer.bounds, layer.rotation)).map(([x, y]) =>
    toStage(shown, { x, y, width: 0, height: 0 }),
  )
  const pull = (event: PointerEvent<SVGElement>, corner: number) => {
    const start = photo.content.get()
    followHandle(editor, event, (at) => photo.runLive(moveCorner(start, layer.id, corner, at), new Set([layer.id])))
  }
  return (
    <svg className="pointer-events-none absolute inset-0 size-full overflow-visible">
      <polygon
        points={corners.map(({ x, y }) => `${x},${y}`).join(' ')}
        className="fill-none stroke-primary"
        strokeWidth={1.5}
      />
      {canChange &&
        corners.map(({ x, y }, at) => (
          <SquareHandle
            key={handles[at * 2]}
            name={`corner-${at}`}
            {...{ x, y, base }}
            cursor="crosshair"
            onDragStart={(event) => pull(event, at)}
          />
        ))}
    </svg>
  )
}

/** A layer's box with its handles, turned as the layer is. */
function LayerFrame({ layer, canChange }: { layer: PhotoLayer; canChange: boolean }) {
  const editor = usePhotoEditor()
  const { x, y, width, height } = toStage(useObservable(editor.view), layer.bounds)
  const { rotation = 0, children } = layer
  // On small boxes the handles in the middle of the sides would cover the corners.
  const offered = handles.filter(
    (handle) => handle.length === 2 || (placeOfHandle(handle).x === 0.5 ? width : height) > 48,
  )
  const start = (event: PointerEvent<SVGElement>, handle: Handle) => {
    const corner = ['nw', 'ne', 'se', 'sw'].indexOf(handle)
    if ((event.metaKey || event.ctrlKey) && corner >= 0 && canDistort(layer)) {
      const content = editor.photo.content.get()
      const ids = new Set([layer.id])
      followHandle(editor, event, (at) => editor.photo.runLive(moveCorner(content, layer.id, corner, at), ids))
    } else resize(editor, event, layer, handle)
  }
  return (
    <svg
      className="pointer-events-none absolute overflow-visible"
      style={{ left: x, top: y, width, height, rotate: `${rotation}deg` }}
    >
      <rect width={width} height={height} className="fill-none stroke-primary" strokeWidth={1.5} />
      {canChange && (
        <>
          {!children && (
            <RotateHandle
              x={width / 2}
              y={-rotateAway}
              base={base}
              onDragStart={(event) => rotate(editor, event, layer)}
            />
          )}
          {offered.map((handle) => {
            const place = placeOfHandle(handle)
            const props = {
              name: handle,
              x: place.x * width,
              y: place.y * height,
              base,
              cursor: resizeCursor(handle, rotation),
              onDragStart: (event: PointerEvent<SVGElement>) => start(event, handle),
            }
            return handle.length === 2 ? (
              <SquareHandle key={handle} {...props} />
            ) : (
              <DiamondHandle key={handle} {...props} />
            )
          })}
        </>
      )}
    </svg>
  )
}

/** Around what is chosen, with handles on a single layer. */
export function ChosenFrame() {
  const { photo, view, tool, writing, isDistorting } = usePhotoEditor()
  const shown = useObservable(view)
  const current = useObservable(tool)
  const distorts = useObservable(isDistorting)
  const isWriting = useObservable(writing) !== undefined
  const layers = useChosenLayers()
  const { layers: all } = useObservable(photo.content)
  const [only] = layers
  if (!only || isWriting || only.type === 'adjustment-layer' || (current !== 'move' && current !== 'mask')) return null
  if (layers.length === 1) {
    const canChange = current === 'move' && !photo.isReadOnly && !isLocked(all, only.id)
    const isOnCorners = only.warpCorners !== undefined || (distorts && canDistort(only))
    return isOnCorners ? (
      <Corners layer={only} canChange={canChange} />
    ) : (
      <LayerFrame layer={only} canChange={canChange} />
    )
  }
  const box = toStage(shown, boxAround(layers.map(({ bounds }) => bounds)))
  return (
    <div
      className="pointer-events-none absolute outline-[1.5px] outline-primary"
      style={{ left: box.x, top: box.y, width: box.width, height: box.height }}
    >
      {layers.map(({ id, bounds }) => {
        const one = toStage(shown, bounds)
        return (
          <span
            key={id}
            className="absolute outline outline-primary/60"
            style={{ left: one.x - box.x, top: one.y - box.y, width: one.width, height: one.height }}
          />
        )
      })}
    </div>
  )
}
