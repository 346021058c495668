import { addLayers, removeLayers } from '~/modules/photos/document/layerCommands'
import { findLayer } from '~/modules/photos/model/layerTree'
import type { PhotoLayer } from '~/modules/photos/model/photoLayer'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { Press } from '~/modules/photos/stage/useStageGestures'
import { toPhoto } from '~/modules/photos/stage/view'
import { goOnAtStage } from '~/shared/editor/frame/goOnAtStage'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { indexAt } from './textPlaces'
import { newText, textAt } from './textCommands'

/** The layers before a text was begun: an empty one leaves no trace, also in the history. */
const before = new WeakMap<PhotoEditor, { id: string; layers: PhotoLayer[] }>()

/** Puts the caret into a text, where somebody pointed, or chooses all of its words. */
export function writeIn(editor: PhotoEditor, id: string, at?: Point): void {
  const { photo, writing, tab } = editor
  if (writing.get()?.id !== id) leaveText(editor)
  const layer = findLayer(photo.content.get().layers, id)
  if (!layer?.textData) return
  const length = layer.textData.content.length
  const place = at && indexAt(layer, at)
  photo.chosen.set(new Set([id]))
  tab.set('properties')
  writing.set(place === undefined ? { id, start: 0, end: length } : { id, start: place, end: place })
}

/** A text without words goes away when it is left. */
export function leaveText(editor: PhotoEditor): void {
  const { photo, writing } = editor
  const id = writing.get()?.id
  if (!id) return
  writing.set(undefined)
  const layer = findLayer(photo.content.get().layers, id)
  const begun = before.get(editor)
  before.delete(editor)
  const isEmpty = layer?.textData?.content.trim() === ''
  if (isEmpty && begun?.id === id) {
    const { label } = removeLayers(photo.content.get(), new Set([id]))
    photo.runLive({ label, layers: begun.layers, chosen: new Set() }, new Set())
    photo.settle()
    return
  }
  photo.settle()
  if (isEmpty) photo.run(removeLayers(photo.content.get(), new Set([id])))
}

/** Adds a text that has words already, with the caret behind them. What is written belongs to the same step of undo. */
export function beginWith(editor: PhotoEditor, layer: PhotoLayer): void {
  const { photo, writing } = editor
  const { id, textData } = layer
  leaveText(editor)
  photo.runLive(addLayers(photo.content.get(), [layer]), new Set([id]))
  goOnAtStage()
  writeIn(editor, id)
  const end = textData?.content.length ?? 0
  writing.set({ id, start: end, end })
}

/** A new text, with the caret in it. */
export function beginText(editor: PhotoEditor, at: Point): void {
  const { photo, textSettings, colors, tool } = editor
  leaveText(editor)
  const content = photo.content.get()
  const layer = newText(content, at, { ...textSettings.get(), color: colors.get().front })
  before.set(editor, { id: layer.id, layers: content.layers })
  photo.runLive(addLayers(content, [layer]), new Set([layer.id]))
  writeIn(editor, layer.id, at)
  tool.set('move')
}

/** A click of the text tool writes in the text that is there, or begins a new one. */
export function placeTextOnClick(editor: PhotoEditor, from: Point): Partial<Press> {
  const { photo, view } = editor
  return {
    end: (hasMoved) => {
      const at = toPhoto(view.get(), from)
      const there = textAt(photo.content.get(), at)
      if (there && !hasMoved) {
        writeIn(editor, there.id, at)
        return
      }
      // A click beside the text that somebody writes in only leaves it.
      if (editor.writing.get()) {
        leaveText(editor)
        return
      }
      beginText(editor, at)
    },
  }
}
