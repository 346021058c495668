/*
 * Lets a press on the film choose the clip under it, draws a frame with handles around the chosen
 * clip, and turns pulls into edits. Each press goes through `drag`, which fixes the clip, its
 * place and the time once. Every later pointer move is reckoned from those fixed values, never
 * from the move before, and shown through `runLive`, so rounding and catching don't add up.
 * Letting go takes the listeners off and calls `settle`. Places are percents of the picture, while
 * the pointer comes in screen pixels.
 */
import { type PointerEvent, useRef, useState } from 'react'
import { changeClip } from '~/modules/videos/model/clipCommands'
import { findClip, isDrawn, type VideoClip, wholePicture } from '~/modules/videos/model/film'
import { effectivePermission, noRestrictions, type RestrictedProperty } from '~/packages/core/templates/rules/filmRules'
import { withValues } from '~/modules/videos/model/keyframeCommands'
import { clipAt, movedClip } from '~/modules/videos/playing/sceneAt'
import { useChosenClip, useFilmEditor } from '~/modules/videos/screen/filmEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { gridStyle, snapToGrid } from './grid'
import { type Guide, type Handle, type Place, resizeLockedAspect, resizeText, snapToGuides } from './placing'
import { useFrameOfClip } from './useFrameOfClip'

const corners: Handle[] = ['nw', 'ne', 'se', 'sw']
/** Texts can be made wider without larger letters. */
const edges: Handle[] = ['e', 'w']
const places: Partial<Record<Handle, string>> = {
  nw: 'left-0 top-0 cursor-nwse-resize',
  ne: 'left-full top-0 cursor-nesw-resize',
  se: 'left-full top-full cursor-nwse-resize',
  sw: 'left-0 top-full cursor-nesw-resize',
  e: 'left-full top-1/2 cursor-ew-resize',
  w: 'left-0 top-1/2 cursor-ew-resize',
}
const label = text('videos:step.place', 'Place and size')
/**
 * In percents of the picture. A pull that would make the box smaller is skipped, so the clip keeps
 * the last size that was allowed.
 */
const smallest = 2
/**
 * In screen pixels. A press that trembles by 2 across and 2 down (about 2.8) only chooses; 3 to
 * one side begins a drag.
 */
const beginsAfter = 3

/**
 * The axis is enough of a key, because `snapToGuides` gives at most one line for each. The lines
 * reach far beyond the picture on both ends, and take no presses.
 */
function Guides({ guides }: { guides: Guide[] }) {
  return guides.map(({ position, axis, type }) => (
    <span
      key={axis}
      data-snapshot-ignore
      className="pointer-events-none absolute opacity-80"
      style={{
        background: type === 'center' ? '#ff00ff' : '#00ccff',
        ...(axis === 'vertical'
          ? { left: `${position}%`, top: -2000, bottom: -2000, width: 1 }
          : { top: `${position}%`, left: -2000, right: -2000, height: 1 }),
      }}
    />
  ))
}

/** Chooses clips on the film itself, and moves, turns and resizes the chosen one. */
export function ChosenClip() {
  const { t } = useTranslation('videos')
  const { content, shown, player, chosen, grid, isReadOnly, runLive, settle, held: rules } = useFilmEditor()
  const gridSettings = useObservable(grid)
  const clip = useChosenClip()
  const canvas = useRef<HTMLDivElement>(null)
  const [guides, setGuides] = useState<Guide[]>([])
  const isShown = clip !== undefined && isDrawn(clip)

  const { frame, seenAt } = useFrameOfClip(clip)

  const under = ({ clientX, clientY }: PointerEvent): VideoClip | undefined => {
    const box = canvas.current?.getBoundingClientRect()
    if (!box) return undefined
    // From screen pixels to percents of the picture: with a box that begins at 100 and is 800
    // wide, a press at 300 is at 25.
    const [x, y] = [((clientX - box.left) / box.width) * 100, ((clientY - box.top) / box.height) * 100]
    // The search goes through the film as it is shown, but the clip handed back is the one in
    // `content` with the same id, since that is what gets edited.
    const found = clipAt(shown.get(), player.time.get(), x, y)
    return findClip(content.get(), found?.id)
  }

  const drag = (event: PointerEvent<HTMLElement>, grip: Handle | 'middle' | 'turn') => {
    if (event.button !== 0 || !event.isPrimary) return
    // The handles lie inside the canvas, which listens for presses too. Without this, pulling a
    // handle would also begin a drag of whatever is under it.
    event.stopPropagation()
    // Only a press on the film looks for a clip. A handle belongs to the chosen one, even where
    // another clip is at the same spot.
    const held = grip === 'middle' ? under(event) : clip
    // This comes before the checks below, so a locked clip or one in a read-only film can still be
    // chosen, and a press on an empty place lets go of the choice.
    chosen.set(held?.id)
    const box = canvas.current?.getBoundingClientRect()
    if (!held || !box || isReadOnly || held.locked) return
    const may = (property: RestrictedProperty) => effectivePermission(rules.get() ?? noRestrictions, held, property)
    if (!may('transform')) return
    // The time is read once, after pausing, and every change of this drag is written for that
    // moment.
    player.pause()
    const time = player.time.get()
    // `stored` is what the clip's transform says at this time, `from` is the box that is seen.
    // They can differ for a text, so both are kept.
    const stored = movedClip(held, time).transform ?? wholePicture
    const from = seenAt(held, time)
    // The middle of the seen box in screen pixels, around which the clip turns. A box from 25 with
    // a width of 50 has it at half the canvas.
    const middle = {
      x: box.left + ((from.x + from.width / 2) / 100) * box.width,
      y: box.top + ((from.y + from.height / 2) / 100) * box.height,
    }
    // In degrees and clockwise, as y grows downwards: 0 is right of the middle, 90 is below it.
    const angleOf = ({ clientX, clientY }: { clientX: number; clientY: number }) =>
      (Math.atan2(clientY - middle.y, clientX - middle.x) * 180) / Math.PI
    const dragging = new AbortController()
    let isMoving = false
    // Width and height go straight into the transform, and stay as stored if they aren't given.
    // Position and rotation go through `withValues` with the time. It all starts from `held`, the
    // clip as it was when pressed, so each move replaces the one before.
    const set = (place: Partial<Place> & { rotation?: number }, more?: Partial<VideoClip>) => {
      const now = content.get()
      const { width = stored.width, height = stored.height, ...moved } = place
      const sized = { ...held, transform: { ...(held.transform ?? wholePicture), width, height } }
      const { transform, keyframeTracks } = withValues(sized, moved, time)
      runLive(changeClip(now, held.id, { ...more, transform, keyframeTracks }, label))
    }
    const follow = (move: globalThis.PointerEvent) => {
      const [px, py] = [move.clientX - event.clientX, move.clientY - event.clientY]
      // Once a drag has begun, it also follows back to within this distance, so a clip can be
      // returned to where it was.
      if (!isMoving && Math.hypot(px, py) < beginsAfter) return
      isMoving = true
      const [dx, dy] = [(px / box.width) * 100, (py / box.height) * 100]
      if (grip === 'turn') {
        // Only the difference to the angle of the press counts, so the clip doesn't jump when its
        // handle is taken. Pressed at -90 and now at -50, a rotation of 10 becomes 50, or 45 with
        // Shift.
        const turned = from.rotation + angleOf(move) - angleOf(event)
        return set({ rotation: move.shiftKey ? Math.round(turned / 15) * 15 : Math.round(turned) })
      }
      if (grip === 'middle') {
        const { snapThreshold, showGuides } = gridSettings
        // No distance is below zero, so with Alt a reach of -1 catches nothing.
        const reach = move.altKey ? -1 : snapThreshold
        const caught = snapToGuides(from.x + dx, from.y + dy, from.width, from.height, reach)
        // The setting only hides the lines; the clip catches on them all the same.
        if (showGuides) setGuides(caught.guides)
        const isCaught = (axis: Guide['axis']) => caught.guides.some((guide) => guide.axis === axis)
        // An axis that caught on a guide stays off the grid, which would pull it away again: a
        // width of 33 is centred at 33.5, and a grid of 5 would make that 35.
        const onGrid = (value: number, axis: Guide['axis']) =>
          move.altKey || isCaught(axis) ? value : snapToGrid(value, gridSettings)
        // The box of a text may be larger or smaller than its words.
        return set({
          x: onGrid(caught.snappedX, 'vertical') + stored.x - from.x,
          y: onGrid(caught.snappedY, 'horizontal') + stored.y - from.y,
        })
      }
      if (held.type === 'text') {
        // Whoever may not change the font gets the side instead of the corner: 'nw' pulls like 'w'
        // and 'se' like 'e', so the letters keep their size.
        const side = may('font') ? grip : grip.endsWith('w') ? 'w' : 'e'
        const { place, fontSize } = resizeText(side, dx, dy, from, held.fontSize ?? 48)
        if (place.width >= smallest) set(place, { wordWrap: true, ...(fontSize !== held.fontSize && { fontSize }) })
        return
      }
      const next = resizeLockedAspect(grip, dx, dy, from.width, from.height, from.x, from.y, from.width / from.height)
      if (next.width >= smallest && next.height >= smallest) set(next)
    }
    // A cancelled pointer ends the drag like a released one and keeps what was reached. One abort
    // removes all three listeners.
    const end = () => {
      dragging.abort()
      setGuides([])
      settle()
    }
    const { signal } = dragging
    // On the window, so that the drag goes on when the pointer leaves the canvas.
    window.addEventListener('pointermove', follow, { signal })
    window.addEventListener('pointerup', end, { signal })
    window.addEventListener('pointercancel', end, { signal })
  }
  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the timeline offers the same clips to keys
    <div
      ref={canvas}
      data-testid="film-canvas"
      onPointerDown={(event) => drag(event, 'middle')}
      className="absolute inset-0 touch-none"
    >
      {isShown && (
        <div ref={frame} className="pointer-events-none absolute border-[1.5px] border-primary">
          {!isReadOnly && (
            <>
              {[...corners, ...(clip.type === 'text' ? edges : [])].map((handle) => (
                <span
                  key={handle}
                  data-handle={handle}
                  onPointerDown={(event) => drag(event, handle)}
                  className={`pointer-events-auto absolute size-2.5 -translate-1/2 rounded-xs border border-primary bg-white ${places[handle]}`}
                />
              ))}
              <span
                title={t('turn', 'Turn')}
                data-handle="turn"
                onPointerDown={(event) => drag(event, 'turn')}
                className={`pointer-events-auto absolute left-1/2 size-3 -translate-x-1/2 cursor-grab rounded-full border border-primary bg-white ${clip.type === 'text' ? '-top-5' : 'top-2'}`}
              />
            </>
          )}
        </div>
      )}
      {gridSettings.enabled && (
        <span data-snapshot-ignore className="pointer-events-none absolute inset-0" style={gridStyle(gridSettings)} />
      )}
      <Guides guides={guides} />
    </div>
  )
}
