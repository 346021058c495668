import type { SelectionMark, SelectOrder } from '~/modules/photos/desk/deskOrders'
import type { PhotoEditor } from '~/modules/photos/screen/photoEditor'
import { type Text, text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

const label = text('photos:step.select', 'Selection')

/** Goes back to an earlier selection, or to none. */
function choose({ desk, selection }: PhotoEditor, mark: SelectionMark | undefined): void {
  selection.set(mark)
  // It may be gone by now, as after the photo was cropped.
  const forget = () => selection.get() === mark && selection.set(undefined)
  void desk.ask({ kind: 'choose', id: mark?.id }).then((answer) => mark && !answer.selection && forget(), forget)
}

/** The selection is a step like any other: it can be undone. */
export function keepSelection(editor: PhotoEditor, before: SelectionMark | undefined, words: Text = label): void {
  const after = editor.selection.get()
  if (before === after) return
  editor.photo.history.carry(words, { undo: () => choose(editor, before), redo: () => choose(editor, after) })
}

export function deselect(editor: PhotoEditor): void {
  const before = editor.selection.get()
  if (!before) return
  editor.wandClick.set(undefined)
  choose(editor, undefined)
  keepSelection(editor, before, text('photos:step.deselect', 'Deselect'))
}

/** Changes what is selected, without a step of its own. False where that leaves nothing. */
export async function changeSelection(
  editor: PhotoEditor,
  order: SelectOrder,
  images: Transferable[] = [],
): Promise<boolean> {
  const { width, height } = editor.photo.content.get()
  void editor.desk.ask({ kind: 'photo', width, height })
  const { selection } = await editor.desk.ask({ kind: 'select', order }, images)
  editor.selection.set(selection)
  return selection !== undefined
}

export async function select(
  editor: PhotoEditor,
  order: SelectOrder,
  images?: Transferable[],
  prepare?: () => Promise<void>,
): Promise<void> {
  const before = editor.selection.get()
  try {
    await prepare?.()
    const isAny = await changeSelection(editor, order, images)
    if (!isAny) showToast({ kind: 'info', title: translations.t('photos:selection.none', 'Nothing selected') })
  } catch (error) {
    console.warn('Nothing could be selected:', error)
    showToast({ kind: 'error', title: translations.t('photos:selection.failed', 'The selection could not be made') })
  }
  keepSelection(editor, before)
}
