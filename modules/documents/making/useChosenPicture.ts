import type { Editor } from '@tiptap/core'
import { useState } from 'react'
import type { PictureAttributes } from '~/modules/documents/schema/pictures/pictureMarkup'
import { useFollowedPlace } from '~/modules/documents/screen/useFollowedPlace'
import { pictureAt } from '~/modules/documents/ribbon/pictureActions'

/**
 * The picture that was chosen when something opened, to be changed later, wherever it is by then. Once it is gone nothing else
 * takes its place.
 */
export function useChosenPicture(editor: Editor) {
  const [before] = useState(() => pictureAt(editor.state))
  const place = useFollowedPlace(editor, before && editor.state.selection.from)
  const placeNow = () => {
    const at = place.current
    return at !== undefined && editor.state.doc.nodeAt(at)?.type.name === 'imageResize' ? at : undefined
  }
  return {
    before,
    remove() {
      const at = placeNow()
      if (at !== undefined) editor.view.dispatch(editor.state.tr.delete(at, at + 1))
    },
    change(changes: Partial<PictureAttributes>) {
      const { tr } = editor.state
      const at = placeNow()
      if (at === undefined) return
      for (const [name, value] of Object.entries(changes)) tr.setNodeAttribute(at, name, value)
      editor.view.dispatch(tr)
    },
  }
}
