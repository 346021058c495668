import * as v from 'valibot'
import { thumbnailAddress, thumbnails } from '~/backend/functions/create/projects/thumbnail'

/** A picture as a data URL. */
export const templatePicture = v.nullish(
  v.pipe(v.string(), v.regex(/^data:image\/jpeg;base64,[\w+/=]+$/), v.maxLength(2_000_000)),
)

/** The file of a template's picture, and the column that names it; nothing without one. */
export function pictureOfTemplate(
  { id, workspace_id }: { id: string; workspace_id: string },
  data: string | null | undefined,
) {
  if (!data) return { files: [], columns: {} }
  const name = `${workspace_id}/${id}/template-${Date.now()}.jpg`
  const content = new Blob([Buffer.from(data.split(',')[1] ?? '', 'base64')])
  return {
    files: [{ place: { bucket: thumbnails, name }, type: 'image/jpeg', content }],
    columns: { thumbnail_url: thumbnailAddress(name) },
  }
}
