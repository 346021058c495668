/*
 * Exchanges one storage key for a link through `publicLinks`, looking in the 'assets' bucket
 * unless the request names another. A key that comes back without a link is answered with 404.
 */
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { publicLinks } from '~/backend/server/storage/publicLinks'

const body = v.object({ storage_key: v.string(), bucket: v.optional(v.string(), 'assets') })

export const servesVisits = true

/** A link to a stored file, for whoever may see it. */
export default edgeFunction(async (call) => {
  const { storage_key: key, bucket } = await readBody(call.request, body)
  const { [key]: url } = await publicLinks(call, bucket, [key])
  if (!url) throw new FunctionProblem(404, 'This file no longer exists')
  return { url }
})
