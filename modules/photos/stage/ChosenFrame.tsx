import type { PointerEvent } from 'react'
import { resizeTo } from '~/modules/photos/document/layerCommands'
import { boxAround, isLocked } from '~/modules/photos/model/layerTree'
import { useChosenLayers, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { Box } from '~/shared/drawing/vectors/geometry'
import { useObservable } from '~/shared/editor/observable'
import { toStage } from './view'

const corners = [
  { x: 0, y: 0, cursor: 'nwse-resize' },
  { x: 1, y: 0, cursor: 'nesw-resize' },
  { x: 1, y: 1, cursor: 'nwse-resize' },
  { x: 0, y: 1, cursor: 'nesw-resize' },
]

/** Around what is chosen, with corners that make one layer larger or smaller. */
export function ChosenFrame() {
  const { photo, view, tool } = usePhotoEditor()
  const shown = useObservable(view)
  const isMoving = useObservable(tool) === 'move'
  const layers = useChosenLayers()
  const { layers: all } = useObservable(photo.content)
  const [only] = layers
  if (!only || !isMoving) return null
  const canResize = layers.length === 1 && !photo.isReadOnly && !only.rotation && !isLocked(all, only.id)
  const box = toStage(shown, boxAround(layers.map(({ bounds }) => bounds)))

  const resize = (event: PointerEvent<HTMLElement>, { x, y }: { x: number; y: number }) => {
    event.stopPropagation()
    const handle = event.currentTarget
    handle.setPointerCapture(event.pointerId)
    const start = photo.content.get()
    const { bounds, id } = only
    const dragging = new AbortController()
    const { signal } = dragging
    const follow = (move: globalThis.PointerEvent) => {
      const { zoom } = view.get()
      const dx = ((move.clientX - event.clientX) / zoom) * (x === 1 ? 1 : -1)
      const dy = ((move.clientY - event.clientY) / zoom) * (y === 1 ? 1 : -1)
      // It keeps its proportions unless Shift is held.
      const factor = Math.max((bounds.width + dx) / bounds.width, (bounds.height + dy) / bounds.height)
      const width = Math.max(1, Math.round(move.shiftKey ? bounds.width + dx : bounds.width * factor))
      const height = Math.max(1, Math.round(move.shiftKey ? bounds.height + dy : bounds.height * factor))
      const next: Box = {
        x: x === 1 ? bounds.x : bounds.x + bounds.width - width,
        y: y === 1 ? bounds.y : bounds.y + bounds.height - height,
        width,
        height,
      }
      photo.runLive(resizeTo(start, id, next), new Set([id]))
    }
    handle.addEventListener('pointermove', follow, { signal })
    handle.addEventListener(
      'lostpointercapture',
      () => {
        dragging.abort()
        photo.settle()
      },
      { signal },
    )
  }

  return (
    <div
      className="pointer-events-none absolute outline-[1.5px] outline-primary"
      style={{ left: box.x, top: box.y, width: box.width, height: box.height }}
    >
      {layers.length > 1 &&
        layers.map(({ id, bounds }) => {
          const one = toStage(shown, bounds)
          return (
            <span
              key={id}
              className="absolute outline outline-primary/60"
              style={{ left: one.x - box.x, top: one.y - box.y, width: one.width, height: one.height }}
            />
          )
        })}
      {canResize &&
        corners.map((corner) => (
          <span
            key={`${corner.x}${corner.y}`}
            data-corner={`${corner.x}${corner.y}`}
            onPointerDown={(event) => resize(event, corner)}
            className="pointer-events-auto absolute flex size-5 -translate-1/2 touch-none items-center justify-center pointer-coarse:size-11"
            style={{ left: `${corner.x * 100}%`, top: `${corner.y * 100}%`, cursor: corner.cursor }}
          >
            <span className="size-2 rounded-[2px] border border-primary bg-white" />
          </span>
        ))}
    </div>
  )
}
