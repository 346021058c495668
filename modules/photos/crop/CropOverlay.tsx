/*
 * Draws the crop frame over the stage and lets the pointer move or resize it. Pointer positions go
 * from the window to the stage, then to the photo, and are finally turned back into the upright
 * frame of the layer, where the functions of cropFrame do their work. Drawing goes the other way:
 * the upright frame is placed on the stage and turned by CSS. The frame itself lives in the
 * editor's crop state, so each change renders the overlay anew.
 */
import type { PointerEvent } from 'react'
import { turn } from '~/modules/photos/model/turned'
import { type PhotoEditor, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { toPhoto, toStage } from '~/modules/photos/stage/view'
import { useObservable } from '~/shared/editor/observable'
import { cropTurn } from './cropCommands'
import { type CropRegion, dragCrop, hitCropFrame } from './cropFrame'

const cursors: Record<CropRegion, string> = {
  tl: 'nwse-resize',
  br: 'nwse-resize',
  tr: 'nesw-resize',
  bl: 'nesw-resize',
  t: 'ns-resize',
  b: 'ns-resize',
  l: 'ew-resize',
  r: 'ew-resize',
  move: 'move',
  none: 'default',
}

/**
 * The part that React's pointer events and the native ones share, since a press gives the first
 * and a drag the second.
 */
type Client = { clientX: number; clientY: number }

/** Where the pointer is in the frame, which is turned as its layer is. */
function pointIn({ photo, view, crop }: PhotoEditor, stage: Element, { clientX, clientY }: Client) {
  const { left, top } = stage.getBoundingClientRect()
  const point = toPhoto(view.get(), { x: clientX - left, y: clientY - top })
  const frame = crop.get()
  if (!frame) return point
  // The pivot is the middle of the layer, not of the frame, so it stays put while the frame is
  // dragged. The negative angle undoes the turn seen on the stage.
  const { about, degrees } = cropTurn(photo.content.get(), frame)
  return turn(point, about, -degrees)
}

/** The part that stays, with the rest in the shade. */
export function CropOverlay() {
  const editor = usePhotoEditor()
  const { photo, view, crop } = editor
  const frame = useObservable(crop)
  const shown = useObservable(view)
  const content = useObservable(photo.content)
  if (!frame) return null
  const { about, degrees } = cropTurn(content, frame)
  const box = toStage(shown, frame)
  // A box without size carries the point through toStage. The CSS origin counts from the corner of
  // the frame, hence the subtraction below.
  const pivot = toStage(shown, { ...about, width: 0, height: 0 })
  const regionAt = (event: PointerEvent<HTMLElement>) => {
    const { x, y } = pointIn(editor, event.currentTarget, event)
    // The reach is meant in screen pixels: 10 of them at zoom 0.5 are 20 in the photo. Fingers get
    // more.
    const tolerance = (event.pointerType === 'touch' ? 22 : 10) / view.get().zoom
    return hitCropFrame(crop.get() ?? frame, x, y, tolerance)
  }
  const press = (event: PointerEvent<HTMLElement>) => {
    if (event.button !== 0) return
    // Outside the frame the press is passed on to whatever lies further up.
    const region = regionAt(event)
    if (region === 'none') return
    event.stopPropagation()
    // Kept in a variable because currentTarget no longer holds once the event has been handled.
    const stage = event.currentTarget
    // With the capture, moves keep arriving when the pointer leaves the stage.
    stage.setPointerCapture(event.pointerId)
    // Each move is reckoned from this frame and the whole distance since the press, so rounding
    // and limits do not add up along the way.
    const start = crop.get() ?? frame
    const from = pointIn(editor, stage, event)
    const dragging = new AbortController()
    const { signal } = dragging
    const follow = (next: globalThis.PointerEvent) => {
      const to = pointIn(editor, stage, next)
      // Read anew with each move, so Shift can be pressed or let go during a drag. The proportions
      // are those at the press.
      const ratio = next.shiftKey ? start.width / start.height : undefined
      crop.set(dragCrop(start, region, to.x - from.x, to.y - from.y, ratio))
    }
    stage.addEventListener('pointermove', follow, { signal })
    // The browser gives up the capture when the pointer is lifted or cancelled, so this one event
    // ends the drag, and the signal removes both listeners.
    stage.addEventListener('lostpointercapture', () => dragging.abort(), { signal })
  }
  return (
    <div
      data-crop
      onPointerDown={press}
      onPointerMove={(event) => {
        // Not while a button is down, so a drag keeps the cursor with which it began.
        if (event.buttons === 0) event.currentTarget.style.cursor = cursors[regionAt(event)]
      }}
      className="absolute inset-0 touch-none overflow-hidden"
    >
      <div
        className="pointer-events-none absolute outline-[9999px] outline-black/50"
        style={{
          left: box.x,
          top: box.y,
          width: box.width,
          height: box.height,
          rotate: `${degrees}deg`,
          transformOrigin: `${pivot.x - box.x}px ${pivot.y - box.y}px`,
        }}
      >
        <div className="absolute inset-0 border-[1.5px] border-white">
          {[1, 2].map((third) => (
            <span
              key={`x${third}`}
              className="absolute inset-y-0 w-px bg-white/40"
              style={{ left: `${(third * 100) / 3}%` }}
            />
          ))}
          {[1, 2].map((third) => (
            <span
              key={`y${third}`}
              className="absolute inset-x-0 h-px bg-white/40"
              style={{ top: `${(third * 100) / 3}%` }}
            />
          ))}
          {['-top-1 -left-1', '-top-1 -right-1', '-bottom-1 -left-1', '-right-1 -bottom-1'].map((corner) => (
            <span
              key={corner}
              className={`absolute size-2.5 rounded-[2px] border border-black/40 bg-white ${corner}`}
            />
          ))}
        </div>
      </div>
    </div>
  )
}
