import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { upload } from '~/backend/server/storage/upload'
import { lockProject } from './projectRow'

/** The bucket of pictures of projects. */
export const thumbnails = 'design-thumbnails'

/** Without the host, as the backend may have another one tomorrow. The time makes browsers fetch the new picture. */
export const thumbnailAddress = (name: string) => `/storage/v1/object/public/${thumbnails}/${name}?t=${Date.now()}`

/** Keeps the picture of a project, which comes as a data URL. */
export async function keepThumbnail({ asCaller, caller, backend }: FunctionCall, id: string, data: string) {
  const [, picture] = /^data:image\/jpeg;base64,([\w+/=]+)$/.exec(data) ?? []
  if (!picture) throw new FunctionProblem(400, 'The thumbnail is no JPEG picture')
  const { workspace_id, stored_in } = await asCaller((sql) => lockProject(sql, id))
  const name = `${workspace_id}/${id}/thumbnail.jpg`
  const body = Buffer.from(picture, 'base64')
  const request = new Request(backend.address, { method: 'POST', body, headers: { 'content-type': 'image/jpeg' } })
  await upload(request, { place: { bucket: thumbnails, name }, caller, replace: true }, backend)
  const thumbnail_url = thumbnailAddress(name)
  await asCaller((sql) => sql.query(`update ${stored_in} set thumbnail_url = $2 where id = $1`, [id, thumbnail_url]))
  return { id, thumbnail_url }
}
