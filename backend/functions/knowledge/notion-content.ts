/*
 * Serves two actions behind one sign-in check and one lookup of the workspace's Notion connection.
 * A search is answered at once with what Notion finds, while an import only begins a run and
 * returns its id as `jobId`, so the pages themselves are not in the answer.
 */
import * as v from 'valibot'
import { connectionTo } from '~/backend/server/connections/connectionTo'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { notion } from './sources/notion'
import { beginRun } from './sources/runs'

const id = v.pipe(v.string(), v.nonEmpty(), v.maxLength(200))
const uuid = v.pipe(v.string(), v.uuid())
const wish = v.variant('action', [
  v.object({
    action: v.literal('search'),
    workspaceId: uuid,
    query: v.optional(v.pipe(v.string(), v.maxLength(200)), ''),
    cursor: v.optional(id),
  }),
  v.object({
    action: v.literal('import'),
    workspaceId: uuid,
    pageIds: v.pipe(v.array(id), v.nonEmpty(), v.maxLength(500)),
    jobId: v.optional(uuid),
  }),
])

/** Finds pages that the caller has opened to us in Notion, and brings them into the wiki. */
export default edgeFunction(async (call) => {
  const sent = await readBody(call.request, wish)
  const { userId } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { workspaceId } = sent
  // An import makes no use of the connection itself, but a failure here ends the call before a run
  // is begun.
  const connection = await connectionTo(call.backend, 'notion', { workspaceId, userId })
  if (sent.action === 'search') return notion(connection).search(sent.query, sent.cursor)
  const run = await beginRun(call, {
    id: sent.jobId,
    workspaceId,
    kind: 'notion',
    source: 'notion',
    name: 'Notion',
    wish: { pageIds: sent.pageIds },
  })
  return { jobId: run.id }
})
