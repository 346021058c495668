/*
 * Turns a choice of library files into a job row and one index row per file, or sets a job that
 * exists going again. All database work runs inside one `asCaller` callback, and the job row that
 * comes out of it is the whole answer. Index rows point to their job only by `ingest_job` in their
 * metadata, so the job must be inserted before them. No content of a file is read in this handler.
 */
import * as v from 'valibot'
import { readableKinds } from '~/packages/core/knowledge/readableKinds'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const id = v.pipe(v.string(), v.uuid())
/**
 * The first shape that fits wins, and fields it does not name are dropped: a body with both
 * `folderId` and `assetIds` counts as a folder.
 */
const body = v.union([
  v.object({
    folderId: id,
    recursive: v.optional(v.boolean(), true),
    /** The folder of documents in which they are to stand. */
    intoFolderId: v.nullish(id),
  }),
  v.object({ assetIds: v.pipe(v.array(id), v.minLength(1), v.maxLength(1000)) }),
  v.object({ jobId: id, mode: v.literal('resume') }),
])

type Job = { id: string; workspace_id: string; status: string; total: number }

/** Adds files of the library to the knowledge base, or goes on with those of a run that were not read. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Not authenticated')
  const wanted = await readBody(call.request, body)
  const job = await call.asCaller(async (sql): Promise<Job> => {
    // Shared by both branches. Since `error` is included, going on with a job also retries what
    // failed, while rows in other states stay as they are.
    const begin = `update rag_indexed_documents set status = 'processing' where metadata ->> 'ingest_job' = $1 and status in ('pending', 'error')`
    if ('jobId' in wanted) {
      const [stopped] = await sql.query<Job>(
        `update kb_ingest_jobs set status = 'running' where id = $1 returning id, workspace_id, status, total`,
        [wanted.jobId],
      )
      if (!stopped) throw new FunctionProblem(404, 'This analysis no longer exists')
      // What was being read when it stopped is read again, too.
      await sql.query(
        `update rag_indexed_documents set status = 'pending' where metadata ->> 'ingest_job' = $1 and status = 'processing'`,
        [stopped.id],
      )
      await sql.query(begin, [stopped.id])
      return stopped
    }
    // Given a folder, the `case` takes it with or without those below; given none, it takes the
    // listed ids. A file in no folder passes, because `is not true` accepts the null of the left
    // join. Files that cannot be read drop out silently.
    const files = await sql.query<{ id: string; workspace_id: string }>(
      `select a.id, a.workspace_id from assets a left join folders f on f.id = a.folder_id
      where a.state not in ('deleted', 'obsolete') and f.is_personal is not true and a.metadata ->> 'storageKey' is not null
        and a.metadata ->> 'mimeType' ~ $1 and case when $2::uuid is null then a.id = any ($3)
          when $4 then a.folder_id in (select folders_below($2)) else a.folder_id = $2 end`,
      'folderId' in wanted
        ? [readableKinds, wanted.folderId, [], wanted.recursive]
        : [readableKinds, null, wanted.assetIds, false],
    )
    const [first] = files
    const into = ('intoFolderId' in wanted && wanted.intoFolderId) || null
    if (!first) throw new FunctionProblem(400, 'There is nothing here that could be read')
    // `total` counts what passed the filter, not what was asked for: ten ids with three readable
    // files give 3.
    const [made] = await sql.query<Job>(
      `insert into kb_ingest_jobs (workspace_id, kind, source, status, total, done, failed, folder_id)
      values ($1, 'library', $2, 'running', $3, 0, 0, $4) returning id, workspace_id, status, total`,
      [first.workspace_id, 'folderId' in wanted ? wanted.folderId : null, files.length, into],
    )
    // A file indexed before gets no second row: it becomes pending again and belongs to the new
    // job. Without a target folder it keeps its old one, and its visibility is left alone.
    await sql.query(
      `insert into rag_indexed_documents (workspace_id, entity_type, entity_id, status, folder_id, metadata)
      select workspace_id, 'asset', id::text, 'pending', $3::uuid, jsonb_build_object('title', name, 'source_document_id', id, 'mime_type', metadata -> 'mimeType',
        'size', size, 'ingest_job', $2::text, 'visibility', 'internal') from assets where id = any ($1)
      on conflict (workspace_id, entity_type, entity_id) do update set status = 'pending',
        folder_id = coalesce(excluded.folder_id, rag_indexed_documents.folder_id),
        metadata = rag_indexed_documents.metadata || (excluded.metadata - 'visibility')`,
      [files.map((file) => file.id), made!.id, into],
    )
    await sql.query(begin, [made!.id])
    return made!
  })
  return { job }
})
