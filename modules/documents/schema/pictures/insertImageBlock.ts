import type { Editor } from '@tiptap/core'
import { NodeSelection } from '@tiptap/pm/state'
import { insertBlock } from '~/modules/documents/schema/insertBlock'
import type { PictureAttributes } from './pictureMarkup'

/** Puts a picture on a line of its own below the caret, and chooses it. */
export function insertImageBlock(editor: Editor, attributes: Partial<PictureAttributes>): void {
  const { imageResize, paragraph } = editor.schema.nodes
  if (!imageResize || !paragraph) return
  insertBlock(editor, paragraph.create(null, imageResize.create(attributes)), ({ doc }, start) =>
    NodeSelection.create(doc, start + 1),
  )
}
