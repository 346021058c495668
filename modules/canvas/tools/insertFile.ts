import { decodeText } from '~/packages/core/files/decodeText'
import type { Point } from '~/shared/drawing/page/element'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { UploadedMedia } from '~/shared/drawing/media/uploadMedia'
import { readDrawing } from '~/modules/canvas/import/readDrawing'
import { fillFrame, frameFor, frameNow } from './frames'
import { newPicture, placedAt } from './newElements'
import { isForeignPicture, shownPicture } from '~/packages/core/files/shownPicture'

export type InsertProblem = 'not a picture' | 'broken' | 'not stored'

const isSvg = (file: File) => file.type === 'image/svg+xml' || /\.svg$/i.test(file.name)
const nameOf = (file: File) => file.name.replace(/\.[^.]+$/, '')

/** Its own size; nothing for a file that the browser can not show. */
async function pictureSize(file: File): Promise<{ width: number; height: number } | undefined> {
  try {
    const picture = await createImageBitmap(file)
    const { width, height } = picture
    picture.close()
    return { width, height }
  } catch {
    return undefined
  }
}

/** Puts what was read onto the page. */
export type AddRead = () => void

export type StoredPicture = UploadedMedia & { name: string }

/**
 * Reads a file that is to come onto the page: a picture becomes an element, a drawing all of its shapes. Nothing is there
 * before it is added; nothing is to be added when the person has stopped it.
 */
export async function readFileToInsert(
  editor: CanvasEditor,
  file: File,
  at?: Point,
  onStored?: (picture: StoredPicture) => void,
): Promise<InsertProblem | AddRead | undefined> {
  const page = editor.pageBox()
  const place = editor.placeNow()
  if (isSvg(file)) {
    const markup = await file
      .arrayBuffer()
      .then(decodeText)
      .catch(() => undefined)
    return markup === undefined ? 'broken' : readDrawing(editor, markup, nameOf(file), at)
  }
  if (!file.type.startsWith('image/') && !isForeignPicture(file)) return 'not a picture'
  const picture = await shownPicture(file)
  const size = picture && (await pictureSize(picture))
  if (!size) return 'broken'
  const stored = await editor.storeMedia(picture)
  if (!stored) return 'not stored'
  onStored?.({ ...stored, name: nameOf(file) })
  const source = { imageSrc: stored.url, imageStorageKey: stored.storageKey, name: nameOf(file) }
  const frame = frameFor(editor, at ? { ...place, middle: at, isExact: true } : place)
  return () => {
    const free = frame && frameNow(editor, frame, place)
    if (free) fillFrame(editor, free, source)
    else editor.guardedAddElement('image', placedAt(newPicture(page, size, source), at), place)
  }
}
