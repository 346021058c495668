import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { beginRun, wholeNumber } from './contacts/beginRun'

const wish = v.object({
  workerCount: wholeNumber(1, 16),
  batchSize: wholeNumber(1, 5000),
  rangeStart: wholeNumber(0),
})

/** Brings the contacts of the old platform over by several workers, each with ranges of its own. */
export default edgeFunction(async (call) => {
  const { workerCount: workers, batchSize, rangeStart: after } = await readBody(call.request, wish)
  return beginRun(call, { after, batchSize, workers })
})
