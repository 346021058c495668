import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { handOutPaper } from './signLinks/handOutPaper'

const body = v.object({ submissionId: v.pipe(v.string(), v.uuid()) })

/** The document that somebody has signed by a link, with its certificate behind it, in one file. */
export default edgeFunction(async (call) =>
  handOutPaper(call, (await readBody(call.request, body)).submissionId, 'complete'),
)
