import { changeChosen } from '~/modules/photos/document/layerCommands'
import { isLocked } from '~/modules/photos/model/layerTree'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import { outlineCommands, withOutline } from '~/modules/photos/paths/layerPaths'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { type Text, text } from '~/packages/core/text'
import { contoursOfPath, contoursToCommands } from '~/shared/drawing/vectors/paths/contours'
import { deleteNode } from '~/shared/drawing/vectors/paths/pathNodes'
import { contourOf, cycleAnchorType, type PenAnchor, type PenPath, penPathOf } from './penPath'

/** A point by the places of its path and of itself. */
export type AnchorPlace = { path: number; anchor: number }

export type PenState = {
  /** What was drawn and is no layer yet. */
  drawn: PenPath[]
  /** The next click goes on with the last of them. */
  isDrawing: boolean
  chosen?: AnchorPlace
}

export const emptyPen: PenState = { drawn: [], isDrawing: false }

export const penLabel = text('photos:step.pen', 'Draw path')
const pointsLabel = text('photos:step.points', 'Edit points')

/** The one chosen shape whose points the pen moves, while nothing else was drawn. */
export function shapeInHand({ photo, pen, chosenLayers }: PhotoEditor): PhotoLayer | undefined {
  const [layer, ...others] = chosenLayers()
  if (!layer || others.length > 0 || pen.get().drawn.length > 0 || photo.isFirstChoice()) return undefined
  return isLocked(photo.content.get().layers, layer.id) || outlineCommands(layer).length === 0 ? undefined : layer
}

export function penPaths(editor: PhotoEditor): PenPath[] {
  const layer = shapeInHand(editor)
  return layer ? contoursOfPath(outlineCommands(layer)).map(penPathOf) : editor.pen.get().drawn
}

export const commandsOf = (paths: PenPath[]) => contoursToCommands(paths.map(contourOf))

/** What was drawn is no content: going back to it takes up the pen again. */
export function keepPen(editor: PhotoEditor, before: PenState, label: Text = penLabel): void {
  const after = editor.pen.get()
  if (before.drawn === after.drawn) return
  const show = (state: PenState) => () => {
    editor.tool.set('pen')
    editor.pen.set(state)
  }
  editor.photo.history.carry(label, { undo: show(before), redo: show(after) })
}

/** Changes points as somebody drags them; what is given back ends the step. */
export function beginPoints(editor: PhotoEditor) {
  const { photo, pen } = editor
  const layer = shapeInHand(editor)
  const [content, before, paths] = [photo.content.get(), pen.get(), penPaths(editor)]
  return {
    paths,
    show(next: PenPath[], chosen?: AnchorPlace): void {
      if (layer) {
        const ids = new Set([layer.id])
        const rule = layer.pathData?.fillRule ?? 'nonzero'
        const reshape = (one: PhotoLayer) => withOutline(one, commandsOf(next), rule)
        photo.runLive(changeChosen(content, ids, pointsLabel, reshape), ids)
      }
      pen.set({ ...pen.get(), ...(!layer && { drawn: next }), chosen })
    },
    end(): void {
      if (layer) photo.settle()
      else keepPen(editor, before)
    },
    giveUp(): void {
      if (layer) {
        photo.runLive({ label: pointsLabel, layers: content.layers }, new Set([layer.id]))
        photo.settle()
      }
      pen.set(before)
    },
  }
}

/** One path among others, with other points. */
export const withAnchors = (
  paths: PenPath[],
  at: number,
  change: (anchors: PenAnchor[], path: PenPath) => PenAnchor[],
): PenPath[] => paths.map((path, index) => (index === at ? { ...path, anchors: change(path.anchors, path) } : path))

export function chosenAnchor(editor: PhotoEditor): PenAnchor | undefined {
  const { chosen } = editor.pen.get()
  return chosen && penPaths(editor)[chosen.path]?.anchors[chosen.anchor]
}

/** Makes a curve of the chosen corner, or a corner of the curve. */
export function switchAnchor(editor: PhotoEditor, place = editor.pen.get().chosen): void {
  if (!place) return
  const points = beginPoints(editor)
  const change = (anchors: PenAnchor[], { closed }: PenPath) =>
    anchors.map((anchor, at) => (at === place.anchor ? cycleAnchorType(anchor, at, anchors, closed) : anchor))
  points.show(withAnchors(points.paths, place.path, change), place)
  points.end()
}

/** Takes out the chosen point, while drawing the last one. False where there is none. */
export function removeAnchor(editor: PhotoEditor): boolean {
  const { pen } = editor
  const { drawn, isDrawing, chosen } = pen.get()
  const last = { path: drawn.length - 1, anchor: (drawn.at(-1)?.anchors.length ?? 0) - 1 }
  const place = isDrawing ? last : chosen
  if (!place) return false
  const points = beginPoints(editor)
  const id = points.paths[place.path]?.anchors[place.anchor]?.id ?? ''
  const left = withAnchors(points.paths, place.path, (anchors) =>
    isDrawing ? anchors.slice(0, -1) : deleteNode(anchors, id),
  ).filter(({ anchors }) => anchors.length > (isDrawing ? 0 : 1))
  // A shape without any points is none: deleting the layer is another act.
  if (left.length === 0 && shapeInHand(editor)) return true
  points.show(left)
  if (left.length === 0) pen.set(emptyPen)
  points.end()
  return true
}

/** Ends the path that is being drawn, as it is. A single point is none. */
export function endPath({ pen }: PhotoEditor): boolean {
  const { drawn, isDrawing } = pen.get()
  if (!isDrawing) return false
  const kept = drawn.filter(({ anchors }) => anchors.length > 1)
  pen.set({ drawn: kept.length === drawn.length ? drawn : kept, isDrawing: false })
  return true
}
