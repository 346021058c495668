import * as v from 'valibot'
import { connectionTo } from '~/backend/server/connections/connectionTo'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { confluence } from './sources/confluence'
import { beginRun } from './sources/runs'

const id = v.pipe(v.string(), v.nonEmpty(), v.maxLength(200))
const uuid = v.pipe(v.string(), v.uuid())
const place = { workspaceId: uuid, siteId: id, spaceKey: id }
const wish = v.variant('action', [
  v.object({ action: v.literal('spaces'), workspaceId: uuid }),
  v.object({ action: v.literal('pages'), ...place, parentId: v.optional(id) }),
  v.object({
    action: v.literal('import'),
    ...place,
    pageIds: v.pipe(v.array(id), v.nonEmpty(), v.maxLength(500)),
    jobId: v.optional(uuid),
  }),
])

/** Lists what the caller can read in Confluence, and brings pages from there into the wiki. */
export default edgeFunction(async (call) => {
  const sent = await readBody(call.request, wish)
  const { userId } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { workspaceId } = sent
  const wiki = confluence(await connectionTo(call.backend, 'confluence', { workspaceId, userId }))
  if (sent.action === 'spaces') return { spaces: await wiki.spaces() }
  const { siteId, spaceKey } = sent
  if (sent.action === 'pages') return { pages: await wiki.pages(siteId, spaceKey, sent.parentId) }
  const space = await wiki.space(siteId, spaceKey)
  const run = await beginRun(call, {
    id: sent.jobId,
    workspaceId,
    kind: 'confluence',
    source: `confluence ${siteId}/${spaceKey}`,
    name: `Confluence: ${space.name}`,
    wish: { siteId, spaceKey, pageIds: sent.pageIds },
  })
  return { jobId: run.id }
})
