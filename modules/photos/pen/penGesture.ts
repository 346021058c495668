/*
 * Decides what a press with the pen does, and returns the handlers for the rest of that press.
 * drawPen tries the choices in order: closing the path, pulling a handle, moving a point, adding
 * one on a line, and at last setting a new point. Changes to existing points go through
 * beginPoints, which works for drawn paths and for a chosen shape alike; new points and closing
 * write to the pen state directly. Moves start from the paths as they were at the press, and
 * giving up restores them.
 */
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { Press } from '~/modules/photos/stage/useStageGestures'
import { toPhoto } from '~/modules/photos/stage/view'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { moveNode, moveNodeHandle, type NodeHandle } from '~/shared/drawing/vectors/paths/pathNodes'
import { type AnchorPlace, beginPoints, emptyPen, endPath, keepPen, penPaths, switchAnchor, withAnchors } from './pen'
import { hitPenPath, insertAnchorOnSegment, type PenAnchor, type PenPath } from './penPath'

/** On the screen. */
const reaches = { mouse: 8, finger: 22 }

/**
 * A missing point is infinitely far away, so it loses each comparison without a check of its own.
 */
const distance = (one: Point | undefined, other: Point) =>
  one ? Math.hypot(one.x - other.x, one.y - other.y) : Infinity
/**
 * Mirrors the first point through the second: 12, 5 through 10, 5 gives 8, 5.
 */
const opposite = (point: Point, { x, y }: Point): Point => ({ x: 2 * x - point.x, y: 2 * y - point.y })

/** With Shift the way runs level, upright or halfway between. */
function straight(from: Point, to: Point, isStraight: boolean): Point {
  if (!isStraight) return to
  const step = Math.PI / 4
  // Angles snap to steps of 45 degrees while the length stays. A way of 10 across and 1 down
  // becomes level and about 10.05 long.
  const angle = Math.round(Math.atan2(to.y - from.y, to.x - from.x) / step) * step
  const length = Math.hypot(to.x - from.x, to.y - from.y)
  return { x: from.x + Math.cos(angle) * length, y: from.y + Math.sin(angle) * length }
}

function anchorAt(paths: PenPath[], at: Point, reach: number): AnchorPlace | undefined {
  let nearest: AnchorPlace | undefined
  let most = reach
  for (const [path, { anchors }] of paths.entries())
    for (const [anchor, place] of anchors.entries()) {
      const away = distance(place, at)
      // Only a smaller distance replaces what was found, so the nearest point wins, the earlier
      // one if two are equally far, and one exactly at the reach does not count.
      if (away >= most) continue
      nearest = { path, anchor }
      most = away
    }
  return nearest
}

/** A point that somebody has just set bends the line as they drag on. */
const bent = (anchor: PenAnchor, handleOut: Point): PenAnchor => ({
  ...anchor,
  type: 'smooth',
  handleOut,
  handleIn: opposite(handleOut, anchor),
})

/**
 * When the handle is broken off, the point also becomes a corner; a later drag would otherwise
 * find it still marked as smooth.
 */
function dragHandle(editor: PhotoEditor, place: AnchorPlace, which: NodeHandle, isBroken: boolean): Partial<Press> {
  const points = beginPoints(editor)
  const id = points.paths[place.path]?.anchors[place.anchor]?.id ?? ''
  return {
    move(at) {
      const to = toPhoto(editor.view.get(), at)
      const next = withAnchors(points.paths, place.path, (anchors) => {
        const moved = moveNodeHandle(anchors, id, which, to, isBroken)
        // Broken off once, the handles stay apart.
        return isBroken ? moved.map((one) => (one.id === id ? { ...one, type: 'corner' as const } : one)) : moved
      })
      points.show(next, place)
    },
    // A press without a move has changed nothing, so there is no step to end.
    end: (hasMoved) => hasMoved && points.end(),
    giveUp: points.giveUp,
  }
}

function dragAnchor(editor: PhotoEditor, place: AnchorPlace, from: Point, isSwitching: boolean): Partial<Press> {
  const points = beginPoints(editor)
  const before = editor.pen.get()
  const isLast = before.isDrawing && place.path === before.drawn.length - 1
  // The end is the last point of the path still being drawn. Dragging it pulls out its handles
  // instead of moving it, and a plain click on it finishes the path.
  const isEnd = isLast && place.anchor === (before.drawn.at(-1)?.anchors.length ?? 0) - 1
  return {
    move(at, { shiftKey }) {
      // Shift is measured from the place of the press, not from the point itself, which may lie a
      // little beside it.
      const to = straight(from, toPhoto(editor.view.get(), at), shiftKey)
      // The whole way since the press is applied to the point as it was at the start, so repeated
      // moves do not add up.
      const change = (anchor: PenAnchor) =>
        isEnd || isSwitching ? bent(anchor, to) : moveNode(anchor, { x: to.x - from.x, y: to.y - from.y })
      const next = withAnchors(points.paths, place.path, (anchors) =>
        anchors.map((anchor, at) => (at === place.anchor ? change(anchor) : anchor)),
      )
      points.show(next, place)
    },
    end(hasMoved) {
      // A drag ends its step first of all. Without one, the click finishes the path at its end,
      // switches the kind of point with Alt, or just chooses the point.
      if (hasMoved) points.end()
      else if (isEnd) endPath(editor)
      else if (isSwitching) switchAnchor(editor, place)
      else editor.pen.set({ ...editor.pen.get(), chosen: place })
    },
    giveUp: points.giveUp,
  }
}

function addOnLine(editor: PhotoEditor, path: number, segment: number, t: number, from: Point): Partial<Press> {
  const points = beginPoints(editor)
  const line = points.paths[path]
  if (!line) return {}
  // The point is inserted once, at the press, and all moves shift this copy. Nothing is shown
  // until the first move.
  const { path: longer, newAnchorIdx: anchor } = insertAnchorOnSegment(line, segment, t)
  const paths = points.paths.map((one, at) => (at === path ? longer : one))
  const place = { path, anchor }
  return {
    move(at) {
      const to = toPhoto(editor.view.get(), at)
      const way = { x: to.x - from.x, y: to.y - from.y }
      const move = (anchors: PenAnchor[]) => anchors.map((one, index) => (index === anchor ? moveNode(one, way) : one))
      points.show(withAnchors(paths, path, move), place)
    },
    end(hasMoved) {
      // A plain click has shown nothing so far, so the new point is put in here before the step
      // ends.
      if (!hasMoved) points.show(paths, place)
      points.end()
    },
    giveUp: points.giveUp,
  }
}

function addAnchor(editor: PhotoEditor, at: Point): Partial<Press> {
  const { pen, photo } = editor
  const before = pen.get()
  const { drawn, isDrawing } = before
  const anchor: PenAnchor = { id: crypto.randomUUID(), type: 'corner', ...at }
  // Without a path being drawn, the point starts a new one beside those already there.
  const last = isDrawing ? drawn.at(-1) : undefined
  const others = last ? drawn.slice(0, -1) : drawn
  const show = (next: PenAnchor) =>
    pen.set({ drawn: [...others, { anchors: [...(last?.anchors ?? []), next], closed: false }], isDrawing: true })
  // A new path has nothing to do with the shape whose points were shown; a picture stays chosen, for its mask.
  if (!last && drawn.length === 0 && penPaths(editor).length > 0) photo.chosen.set(new Set())
  // The corner is shown at the press, and a drag then replaces it with a bent one. The state is
  // built from what was there before, so the point is not added twice.
  show(anchor)
  return {
    move: (to) => show(bent(anchor, toPhoto(editor.view.get(), to))),
    end: () => keepPen(editor, before),
    giveUp: () => pen.set(before),
  }
}

function closePath(editor: PhotoEditor): Partial<Press> {
  const { pen, view } = editor
  const before = pen.get()
  const path = before.drawn.length - 1
  // Each call starts from the state before the press. With a handle, the incoming one of the first
  // point is set opposite the pointer, while its outgoing one stays.
  const close = (handle?: Point) => {
    const closed = before.drawn.map((one, at) => (at === path ? { ...one, closed: true } : one))
    const drawn = withAnchors(closed, path, ([first, ...others]) =>
      first ? [{ ...first, ...(handle && { handleIn: opposite(handle, first) }) }, ...others] : [],
    )
    pen.set({ drawn, isDrawing: false, chosen: { path, anchor: 0 } })
  }
  close()
  return {
    move: (to) => close(toPhoto(view.get(), to)),
    end: () => keepPen(editor, before),
    giveUp: () => pen.set(before),
  }
}

/** Sets points, and moves those that are there with their handles. */
export function drawPen(editor: PhotoEditor, from: Point, event: PointerEvent): Partial<Press> {
  const { pen, view } = editor
  const { zoom } = view.get()
  const at = toPhoto(view.get(), from)
  // The reach is fixed on the screen, so it is divided by the zoom: 8 for a mouse becomes 4 photo
  // pixels at a zoom of 2.
  const reach = (event.pointerType === 'mouse' ? reaches.mouse : reaches.finger) / zoom
  const { isDrawing, drawn, chosen } = pen.get()
  const paths = penPaths(editor)
  const last = isDrawing ? drawn.at(-1) : undefined
  // This has to come before the search for points, or the first point would be dragged instead. At
  // least two points are needed to close a path.
  if (last && last.anchors.length > 1 && distance(last.anchors[0], at) < reach) return closePath(editor)

  const held = chosen && paths[chosen.path]?.anchors[chosen.anchor]
  const [out, into] = [distance(held?.handleOut, at), distance(held?.handleIn, at)]
  const place = anchorAt(paths, at, reach)
  const nearest = Math.min(out, into)
  // A finger reaches handles and points that lie close together.
  const away = place ? distance(paths[place.path]?.anchors[place.anchor], at) : Infinity
  // A handle wins over a point at the same distance, and the outgoing handle over the incoming
  // one. Only the chosen point offers its handles, as no others are shown.
  if (chosen && nearest < reach && nearest <= away)
    return dragHandle(editor, chosen, out === nearest ? 'out' : 'in', event.altKey)
  if (place) return dragAnchor(editor, place, at, event.altKey)

  for (const [path, line] of paths.entries()) {
    // Lines have a shorter reach than points, 6 instead of 8 for a mouse at a zoom of 1, so clicks
    // beside a line can still set new points.
    const found = hitPenPath(line, at, reach * 0.75)
    if (found) return addOnLine(editor, path, found.segmentIndex, found.t, at)
  }
  // Shift needs an earlier point to measure from, so the first point of a path stays where it was
  // pressed.
  return addAnchor(editor, straight(last?.anchors.at(-1) ?? at, at, event.shiftKey && last !== undefined))
}

/** Forgets what was drawn. */
export function dropPath(editor: PhotoEditor): void {
  // The former state is taken before the pen is emptied, so keepPen can offer the way back to it.
  const before = editor.pen.get()
  editor.pen.set(emptyPen)
  keepPen(editor, before)
}
