import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { ElementPatch } from '~/shared/drawing/page/element'
import { shownPicture } from '~/packages/core/files/shownPicture'

export type PictureProblem = 'broken' | 'not stored'

/**
 * Puts a picture into elements, on whatever page they are. It is seen at once; the design gets it when it is stored, as one
 * step, and keeps what it had when that fails or when the person has thought better of it.
 */
export async function setPicture(
  editor: CanvasEditor,
  ids: string[],
  file: File,
  { isWanted = () => true, also = {} }: { isWanted?: () => boolean; /** Written with it. */ also?: ElementPatch } = {},
): Promise<PictureProblem | undefined> {
  const { store } = editor.design
  const picture = await shownPicture(file)
  if (!picture) return 'broken'
  const shown = URL.createObjectURL(picture)
  const before = new Map(ids.map((id) => [id, store.find(id)]))
  /** Only seen: neither saved nor a step of its own. */
  function look(id: string, patch: ElementPatch): void {
    const page = store.pages.get().find(({ elements }) => elements.some((element) => element.id === id))
    if (page) store.applyChange(updateElements(store, page.id, [id], patch), 'opening')
  }
  const fields = { ...also, imageSrc: shown, imageStorageKey: undefined }
  for (const id of ids) look(id, fields)
  const stored = await editor.storeMedia(picture).catch(() => null)
  // Another picture may have been chosen since, or the element is gone.
  const waiting = ids.filter((id) => store.find(id)?.imageSrc === shown)
  for (const id of waiting) {
    const former = before.get(id)
    const restored = Object.keys(fields).map((field) => [field, former?.[field as keyof ElementPatch]])
    look(id, Object.fromEntries(restored))
  }
  if (stored && isWanted()) {
    editor.updateAnywhere(waiting, { ...also, imageSrc: stored.url, imageStorageKey: stored.storageKey })
  }
  // The stored one is on its way to the screen.
  setTimeout(() => URL.revokeObjectURL(shown), 10_000)
  return stored ? undefined : 'not stored'
}
