import type { Editor } from '@tiptap/core'
import { type EditorState, NodeSelection } from '@tiptap/pm/state'
import { closeHistory } from '@tiptap/pm/history'
import {
  AlignCenter,
  AlignLeft,
  AlignRight,
  BringToFront,
  type LucideIcon,
  SendToBack,
  Square,
  WrapText,
} from 'lucide-react'
import type { PictureAttributes, Place, Wrap } from '~/modules/documents/schema/pictures/pictureMarkup'
import { placePicture } from '~/modules/documents/schema/pictures/placePicture'
import { pictureKinds } from '~/shared/files/uploadDocumentImage'
import { text, type Text } from '~/packages/core/text'
import { chooseFiles } from '~/shared/files/chooseFile'

/** The chosen picture. */
export function pictureAt({ selection }: EditorState): PictureAttributes | undefined {
  const isPicture = selection instanceof NodeSelection && selection.node.type.name === 'imageResize'
  return isPicture ? (selection.node.attrs as PictureAttributes) : undefined
}

/** Changes the chosen picture, as one step that can be undone. */
export function changePicture({ state, view }: Editor, changes: Partial<PictureAttributes>): void {
  if (!pictureAt(state)) return
  view.dispatch(closeHistory(placePicture(state.tr, state.selection.from, changes)))
}

/** Asks for pictures from the device. */
export const choosePictures = (take: (files: File[]) => void): void =>
  chooseFiles(Object.keys(pictureKinds).join(), take)

export const wraps: { wrap: Wrap; icon: LucideIcon; label: Text }[] = [
  { wrap: 'inline', icon: Square, label: text('editor:picture.inline', 'Own line') },
  { wrap: 'square', icon: WrapText, label: text('editor:picture.square', 'Text around') },
  { wrap: 'infront', icon: BringToFront, label: text('editor:picture.infront', 'In front of text') },
  { wrap: 'behind', icon: SendToBack, label: text('editor:picture.behind', 'Behind text') },
]

export const places: { place: Place; icon: LucideIcon; label: Text }[] = [
  { place: 'left', icon: AlignLeft, label: text('editor:picture.left', 'On the left') },
  { place: 'center', icon: AlignCenter, label: text('editor:picture.center', 'In the middle') },
  { place: 'right', icon: AlignRight, label: text('editor:picture.right', 'On the right') },
]
