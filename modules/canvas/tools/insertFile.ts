import type { Point } from '~/modules/create/services/page/element'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { storedDrawing } from '~/modules/create/services/paint/storedSvg'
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

/** A picture from a file becomes an element. A drawing stays one, so that it is sharp at every size. */
export async function insertFile(editor: CanvasEditor, file: File, at?: Point): Promise<InsertProblem | undefined> {
  const page = editor.pageBox()
  const place = editor.placeNow()
  if (isSvg(file)) {
    const svgContent = await file.text()
    const { markup, viewBox } = storedDrawing(svgContent)
    const [, , wide = 0, high = 0] = (viewBox ?? '').split(/[\s,]+/).map(Number)
    if (!markup.trim() || !(wide > 0 && high > 0)) return 'broken'
    const fields = { type: 'svg-path' as const, name: nameOf(file), svgContent, svgViewBox: viewBox }
    const scale = Math.min(page.width / wide, page.height / high) * 0.4
    const drawing = newPicture(page, { width: wide * scale, height: high * scale }, fields)
    editor.guardedAddElement(drawing.type, placedAt(drawing, at), place)
    return undefined
  }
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
