/*
 * Starts a new run from the stored wish of an earlier one. The old run is read as the caller, its
 * kind and wish are checked, and `beginRun` receives them together with the pages that are there
 * now.
 */
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { beginRun, type Run } from './sources/runs'

const uuid = v.pipe(v.string(), v.uuid())
const body = v.object({
  /** The last run, however it ended. */
  jobId: uuid,
  newJobId: v.optional(uuid),
})
const kind = v.picklist(['website', 'confluence', 'notion'])
const known = `
  select r.*, f.name as folder_name, (select json_agg(source_page) from pages p
    where p.workspace_id = r.workspace_id and p.source = r.source and p.deleted_at is null) as pages
  from kb_ingest_jobs r left join knowledge_folders f on f.id = r.wiki_folder_id where r.id = $1`

/** Brings over anew what came with a run: what is new there, and what did not arrive. */
export default edgeFunction(async (call) => {
  const { jobId, newJobId } = await readBody(call.request, body)
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const [last] = await call.asCaller((sql) =>
    sql.query<Run & { name: string | null; folder_name: string | null; pages: string[] | null }>(known, [jobId]),
  )
  // Without a row the kind is undefined, so a missing run and a kind outside the list both end in
  // the 404.
  const read = v.safeParse(kind, last?.kind)
  if (!last || !read.success) throw new FunctionProblem(404, 'This analysis no longer exists')
  const wish = v.parse(v.looseObject({ pageIds: v.optional(v.array(v.string())) }), last.wish)
  // Joins without duplicates: [a, b] wished for and [b, c] present give [a, b, c]. `pages` is null
  // when there are none. A wish without `pageIds` stays without, so it is not narrowed to known
  // pages.
  const pageIds = wish.pageIds && [...new Set([...wish.pageIds, ...(last.pages ?? [])])]
  const run = await beginRun(call, {
    id: newJobId,
    workspaceId: last.workspace_id,
    kind: read.output,
    source: last.source,
    name: last.folder_name ?? last.name ?? last.source.replace(/^https:\/\//, ''),
    wish: { ...wish, ...(pageIds && { pageIds }) },
  })
  return { jobId: run.id }
})
