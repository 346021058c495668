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
  return {
    before,
    change(changes: Partial<PictureAttributes>) {
      const { tr, doc } = editor.state
      const at = place.current
      if (at === undefined || doc.nodeAt(at)?.type.name !== 'imageResize') return
      for (const [name, value] of Object.entries(changes)) tr.setNodeAttribute(at, name, value)
      editor.view.dispatch(tr)
    },
  }
}
