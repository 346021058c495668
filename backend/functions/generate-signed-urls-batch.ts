import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { publicLinks } from '~/backend/server/storage/publicLinks'

const body = v.object({
  storage_keys: v.pipe(v.array(v.string()), v.maxLength(1000)),
  bucket: v.optional(v.string(), 'assets'),
})

/** Links to many files by their keys. Those that the caller may not see are left out. */
export default edgeFunction(async (call) => {
  const { storage_keys: keys, bucket } = await readBody(call.request, body)
  return { urls: await publicLinks(call, bucket, keys) }
})
