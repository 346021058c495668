import type { Point } from '~/modules/create/services/page/element'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { insertDrawing } from '~/modules/canvas/import/insertDrawing'
import { newPicture, placedAt } from './newElements'
import { shownPicture } from './setPicture'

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

/** A picture from a file becomes an element; a drawing becomes all of its shapes. */
export async function insertFile(editor: CanvasEditor, file: File, at?: Point): Promise<InsertProblem | undefined> {
  const page = editor.pageBox()
  const place = editor.placeNow()
  if (isSvg(file)) return insertDrawing(editor, await file.text(), nameOf(file), at)
  if (!file.type.startsWith('image/')) return 'not a picture'
  const picture = await shownPicture(file)
  const size = picture && (await pictureSize(picture))
  if (!size) return 'broken'
  const stored = await editor.storeMedia(picture)
  if (!stored) return 'not stored'
  const source = { imageSrc: stored.url, imageStorageKey: stored.storageKey, name: nameOf(file) }
  editor.guardedAddElement('image', placedAt(newPicture(page, size, source), at), place)
  return undefined
}
