import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { Change } from '~/modules/canvas/document/designStore'
import type { ElementPatch } from '~/modules/create/services/page/element'
import { TIFFConverter } from '~/modules/create/services/media/TIFFConverter'
import { decodePicture } from '~/packages/core/files/decodePicture'
import { blobOfDataUrl } from '~/shared/files/dataUrl'

const isTiff = ({ name, type }: File) => type === 'image/tiff' || /\.tiff?$/i.test(name)

/** The file itself, or a PNG of a picture that this browser does not show; nothing for what is none. */
async function shownPicture(file: File): Promise<File | undefined> {
  if (await decodePicture(file)) return file
  if (!isTiff(file)) return undefined
  const { dataUrl } = await TIFFConverter.convert(new Uint8Array(await file.arrayBuffer()), file.name)
  return dataUrl
    ? new File([blobOfDataUrl(dataUrl)], file.name.replace(/\.\w+$/, '.png'), { type: 'image/png' })
    : undefined
}

export type PictureProblem = 'broken' | 'not stored'

/**
 * Puts a picture into elements, on whatever page they are. It is seen at once; the design gets it when it is stored, as one
 * step, and keeps what it had when that fails.
 */
export async function placePicture(
  editor: CanvasEditor,
  ids: string[],
  file: File,
  more: ElementPatch = {},
): Promise<PictureProblem | undefined> {
  const { store } = editor.design
  const picture = await shownPicture(file)
  if (!picture) return 'broken'
  const shown = URL.createObjectURL(picture)
  const showing = () => ids.filter((id) => store.find(id)?.imageSrc === shown)
  const before = new Map(ids.map((id) => [id, store.find(id)]))
  const pageOf = (id: string) => store.pages.get().find(({ elements }) => elements.some((one) => one.id === id))?.id
  /** Only seen: neither saved nor a step of its own. */
  const look = (id: string, patch: ElementPatch) => {
    const page = pageOf(id)
    const change: Change | undefined = page ? updateElements(store, page, [id], patch) : undefined
    if (change) store.applyChange(change, 'opening')
  }
  for (const id of ids) look(id, { ...more, imageSrc: shown, imageStorageKey: undefined })
  const stored = await editor.storeMedia(picture).catch(() => null)
  // Another picture may have been chosen since, or the element is gone.
  const waiting = showing()
  for (const id of waiting) {
    const { imageSrc, imageStorageKey, ...old } = before.get(id) ?? {}
    const changed = Object.fromEntries(Object.keys(more).map((field) => [field, old[field as keyof typeof old]]))
    look(id, { ...changed, imageSrc, imageStorageKey })
  }
  if (stored) {
    editor.updateAnywhere(waiting, { ...more, imageSrc: stored.url, imageStorageKey: stored.storageKey })
  }
  // The stored one is on its way to the screen.
  setTimeout(() => URL.revokeObjectURL(shown), 10_000)
  return stored ? undefined : 'not stored'
}
