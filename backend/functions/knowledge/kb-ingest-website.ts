import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { beginRun, resultOf } from './sources/runs'

const id = v.pipe(v.string(), v.uuid())
const number = (least: number, most: number) => v.pipe(v.number(), v.integer(), v.minValue(least), v.maxValue(most))
const body = v.object({
  workspace_id: id,
  url: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(2000)),
  /** How many links a page may lie from the first one. */
  maxDepth: v.optional(number(0, 5), 3),
  maxPages: v.optional(number(1, 500), 50),
  /** The same for a request that is sent again. */
  jobId: v.optional(id),
})

/** Brings the pages of a website into the wiki. What came from there before is replaced by its new text. */
export default edgeFunction(async (call) => {
  const { workspace_id: workspaceId, url, maxDepth, maxPages, jobId } = await readBody(call.request, body)
  const address = URL.parse(/^\w+:\/\//.test(url) ? url : `https://${url}`)
  if (!address || !/^https?:$/.test(address.protocol) || !address.hostname.includes('.'))
    throw new FunctionProblem(400, 'This is not the address of a website')
  address.hash = ''
  const name = address.host.replace(/^www\./, '')
  const run = await beginRun(call, {
    id: jobId,
    workspaceId,
    kind: 'website',
    source: `https://${name}`,
    name,
    wish: { url: address.href, maxDepth, maxPages },
  })
  return resultOf(call, run)
})
