import { folderToBeginIn } from '~/shared/editor/projects/folderToBeginIn'
import { photoLayouts, layoutFields } from '~/modules/photos/document/fields'
import type { StoredPhoto } from '~/modules/photos/document/openPhoto'
import { fromDocument } from '~/modules/photos/model/fromDocument'
import { type Background, createBlankDocument, createDocumentFromImage } from '~/modules/photos/model/newPhoto'
import type { PhotoContent } from '~/modules/photos/model/photoLayer'
import { keepPixels } from '~/modules/photos/pixels/pixelFiles'
import { readPicture } from '~/modules/photos/pixels/readPicture'
import type { Design } from '~/shared/drawing/stored/design'
import { blobOfDataUrl } from '~/packages/core/files/blobOfDataUrl'

/** The row of a photo that has none yet, or whose row can't be read just now. */
export const photoWithoutRow = (id: string, workspace_id: string, name: string): Design => ({
  id,
  name,
  workspace_id,
  folder_id: folderToBeginIn(),
  kind: 'photo',
  project_type: 'design',
  product_mode: 'photo',
  updated_at: new Date().toISOString(),
  current_version: null,
  can_edit: true,
  can_export: true,
})

/** A photo of which nothing is stored yet. */
export const begun = (workspaceId: string, name: string, content: PhotoContent): StoredPhoto => ({
  project: photoWithoutRow(crypto.randomUUID(), workspaceId, name),
  content,
  isNew: true,
})

/** A photo that shows a file; undefined where the browser can't open it. */
export async function photoOfFile(file: File, workspaceId: string): Promise<StoredPhoto | undefined> {
  const picture = await readPicture(file, workspaceId)
  if (!picture) return undefined
  const { name, width, height, src } = picture
  const layers = fromDocument(createDocumentFromImage(name, width, height, src))
  return begun(workspaceId, name, { layers, width, height, dpi: 72 })
}

export type BlankPhoto = { width: number; height: number; dpi: number; background: Background; layout?: string }

export async function blankPhoto(
  wanted: BlankPhoto,
  name: string,
  fieldName: (at: number) => string,
  workspaceId: string,
) {
  const { width, height, dpi, background } = wanted
  const [ground] = fromDocument(createBlankDocument(width, height, background, dpi))
  const src = ground?.src && (await keepPixels(blobOfDataUrl(ground.src), workspaceId))
  const layout = photoLayouts.find(({ id }) => id === wanted.layout)
  const fields = layout ? layoutFields(layout, width, height, fieldName) : []
  const layers = [...fields, ...(ground ? [{ ...ground, src }] : [])]
  return { ...begun(workspaceId, name, { layers, width, height, dpi }), isBlank: true }
}
