import type { SelectionMark } from '~/modules/photos/desk/deskOrders'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import type { Press } from '~/modules/photos/stage/useStageGestures'
import { toPhoto } from '~/modules/photos/stage/view'
import type { Point } from '~/shared/drawing/vectors/geometry'
import { modeOf } from './drawSelection'
import type { SelectionMode } from './photoSelection'
import { lookAtPhoto } from './seenPixels'
import { changeSelection, deselect, keepSelection, select } from './selectionCommands'

/** The last click of the wand, which follows the tolerance until something else is done. */
export type WandClick = { at: Point; mode: SelectionMode; before: SelectionMark | undefined }

export function clickWand(editor: PhotoEditor, event: PointerEvent): Partial<Press> {
  const { view, toolOptions, photo } = editor
  const mode = modeOf(editor, event)
  return {
    end(hasMoved, place) {
      const at = toPhoto(view.get(), place)
      const { width, height } = photo.content.get()
      if (hasMoved) return
      if (at.x < 0 || at.y < 0 || at.x >= width || at.y >= height) return deselect(editor)
      const { tolerance, isContiguous } = toolOptions.get()
      editor.wandClick.set({ at, mode, before: editor.selection.get() })
      editor.tapped.set(at)
      const work = select(editor, { by: 'color', at, tolerance, isContiguous, mode }, [], () => lookAtPhoto(editor))
      void work.then(() => editor.tapped.set(undefined))
    },
  }
}

const busy = new WeakSet<PhotoEditor>()

/** Selects again from the last click, with other options. */
export async function followWand(editor: PhotoEditor): Promise<void> {
  const { wandClick, toolOptions, desk, selection } = editor
  const click = wandClick.get()
  if (!click || busy.has(editor)) return
  busy.add(editor)
  const earlier = selection.get()
  try {
    await lookAtPhoto(editor)
    let done: ReturnType<typeof toolOptions.get> | undefined
    // What is set meanwhile comes next; of many values only the last one counts.
    while (done !== toolOptions.get()) {
      done = toolOptions.get()
      const { tolerance, isContiguous } = done
      void desk.ask({ kind: 'choose', id: click.before?.id })
      await changeSelection(editor, { by: 'color', at: click.at, tolerance, isContiguous, mode: click.mode })
    }
  } finally {
    busy.delete(editor)
    keepSelection(editor, earlier)
  }
}
