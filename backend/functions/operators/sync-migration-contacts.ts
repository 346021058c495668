import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { beginRun, wholeNumber } from './contacts/beginRun'

const wish = v.object({
  batchSize: wholeNumber(1, 5000),
  afterId: wholeNumber(0),
  maxPages: v.nullish(wholeNumber(1, 1_000_000)),
})

/** Brings the contacts of the old platform over in one sequence, some pages of them or all. */
export default edgeFunction(async (call) => {
  const { batchSize, afterId: after, maxPages } = await readBody(call.request, wish)
  return beginRun(call, { after, batchSize, maxPages })
})
