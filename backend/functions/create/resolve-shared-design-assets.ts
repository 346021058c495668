import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import { perMinute } from '~/backend/server/links/openLink'
import { linksInDesign, readContent } from './projects/designFiles'
import { openShare, shareFields } from './sharedDesigns/openShare'

const tries = perMinute(60)

/** Long enough for a talk, short enough that a link that was switched off soon shows nothing. */
const lifetime = 4 * 3600

/** Addresses of the content of a shared design and of every file in it. */
export default edgeFunction(async (call) => {
  const { workspace_id, design_id } = await openShare(call, await readBody(call.request, v.object(shareFields)), tries)
  const { key, bucket, content } = await readContent(call, design_id)
  const urls = await linksInDesign(call, { workspace_id, content }, lifetime)
  const signing = { ...call, caller: service }
  const content_url = key && (await publicLinks(signing, bucket, [key], lifetime))[key]
  return { urls, content_url }
})
