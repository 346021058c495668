import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { upload } from '~/backend/server/storage/upload'
import { asBackend, isGuestEditor } from './guestEditor'
import { lockProject } from './projectRow'

/** The bucket of pictures of projects. */
export const thumbnails = 'design-thumbnails'

/** Without the host, as the backend may have another one tomorrow. The time makes browsers fetch the new picture. */
export const thumbnailAddress = (name: string) => `/storage/v1/object/public/${thumbnails}/${name}?t=${Date.now()}`

async function store({ caller, backend }: FunctionCall, name: string, body: Buffer<ArrayBuffer>): Promise<string> {
  const request = new Request(backend.address, { method: 'POST', body, headers: { 'content-type': 'image/jpeg' } })
  await upload(request, { place: { bucket: thumbnails, name }, caller, replace: true }, backend)
  return thumbnailAddress(name)
}

/** Keeps the picture of a project and of its newest version, which comes as a data URL. */
export async function keepThumbnail(call: FunctionCall, id: string, data: string) {
  const [, picture] = /^data:image\/jpeg;base64,([\w+/=]+)$/.exec(data) ?? []
  if (!picture) throw new FunctionProblem(400, 'The thumbnail is no JPEG image')
  const editing = (await isGuestEditor(call, id)) ? asBackend(call) : call
  const { workspace_id, stored_in, current_version } = await editing.asCaller((sql) => lockProject(sql, id))
  const folder = `${workspace_id}/${id}`
  const body = Buffer.from(picture, 'base64')
  const thumbnail_url = await store(editing, `${folder}/thumbnail.jpg`, body)
  const ofVersion =
    current_version && (await store(editing, `${folder}/versions/v${current_version}/thumbnail.jpg`, body))
  await editing.asCaller(async (sql) => {
    await sql.query(`update ${stored_in} set thumbnail_url = $2 where id = $1`, [id, thumbnail_url])
    const version = [id, current_version, ofVersion]
    await sql.query(
      'update design_versions set thumbnail_url = $3 where design_id = $1 and version_number = $2',
      version,
    )
  })
  return { id, thumbnail_url }
}
