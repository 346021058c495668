import { service } from '~/backend/server/database/database'
import { edgeFunction, type FunctionCall, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import { upload } from '~/backend/server/storage/upload'
import { perMinute } from '~/backend/server/links/openLink'
import { frameBucket, frameFolder } from '~/packages/core/documents/frameFolder'
import { mayEditFromOutside } from '~/packages/core/rights/mayEditFromOutside'
import { openAccessToken } from './projects/accessToken'
import { picturesOf } from './projects/answerAccess'
import { notedUses } from '~/backend/functions/files/uses/notedUses'
import { linksTo } from './projects/designFiles'
import { findProject } from './projects/projectRow'

const tries = perMinute(60)
const endings: Record<string, string> = {
  'application/json': 'json',
  'image/png': 'png',
  'image/jpeg': 'jpg',
  'image/webp': 'webp',
  'image/gif': 'gif',
  'video/mp4': 'mp4',
  'video/webm': 'webm',
}

/** Small pictures of the frames on an open canvas. */
async function linksToFrames(call: FunctionCall, folder: string): Promise<Record<string, string>> {
  const pictures = await call.asService((sql) =>
    sql.query<{ name: string }>('select name from storage.objects where bucket_id = $1 and starts_with(name, $2)', [
      frameBucket,
      folder,
    ]),
  )
  return publicLinks(
    { ...call, caller: service },
    frameBucket,
    pictures.map(({ name }) => name),
  )
}

/**
 * For a design shown within another site: GET answers where its files are loaded from, POST stores a picture or a film for
 * it, or its pages before they are saved.
 */
export default edgeFunction(async (call) => {
  const { request, backend } = call
  const access = await openAccessToken(call, request.headers.get('x-access-token') ?? '')
  if (!tries.take(`${access.id} ${call.from}`)) throw new FunctionProblem(429, 'Too many requests. Wait a minute')
  const { workspace_id, project_id } = access
  if (request.method === 'GET') {
    const { stored_in, shared_film } = await call.asService((sql) => findProject(sql, project_id))
    const { files, offered } = await notedUses(call, stored_in, project_id)
    const shown = [...files, ...(mayEditFromOutside(access) ? offered : []), ...(shared_film ? [shared_film] : [])]
    return {
      urls: await linksTo(call, { workspace_id }, shown),
      frames: await linksToFrames(call, `${frameFolder(workspace_id, project_id)}/`),
    }
  }
  const ending = endings[request.headers.get('content-type') ?? '']
  if (!ending) throw new FunctionProblem(415, 'Only images and videos can be added')
  if (!mayEditFromOutside(access)) throw new FunctionProblem(403, 'This access is for viewing only')
  const [bucket, folder] =
    ending === 'json' ? ['design-content', `${workspace_id}/${project_id}/`] : ['assets', picturesOf(access)]
  const name = `${folder}${crypto.randomUUID()}.${ending}`
  await upload(request, { place: { bucket, name }, caller: service, replace: false }, backend)
  const urls = await publicLinks({ ...call, caller: service }, bucket, [name])
  return { storage_key: name, url: urls[name] }
})
