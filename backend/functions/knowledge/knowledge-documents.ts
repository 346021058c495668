/*
 * Lists, sends, changes and deletes documents at one address, told apart by the HTTP method and,
 * for a download, by `action`. All input stands in the query string, even for PUT and DELETE, and
 * passes the schema of its kind before a query uses it. Rights are decided in the database, where
 * the queries run as the caller or as the person for whom a link was signed. The rights of the
 * service serve only to search the texts and to find a stored file, and a query under the reader's
 * own rights goes with each.
 */
import * as v from 'valibot'
import { edgeFunction, type FunctionCall, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { download } from '~/backend/server/storage/download'
import { readerOfLink, signReader } from '~/backend/server/storage/fileLinks'
import { findObject } from '~/backend/server/storage/storedObject'

const id = v.pipe(v.string(), v.uuid())
const place = { workspaceId: id, documentId: v.pipe(v.string(), v.minLength(1)) }
/**
 * The default is a string because it passes through the same conversion as a sent value.
 * `count(50, 200)` gives 50 for a missing value and 20 for "20", and refuses "0", "201" and "abc".
 */
const count = (usual: number, most: number) =>
  v.optional(v.pipe(v.string(), v.transform(Number), v.integer(), v.minValue(1), v.maxValue(most)), String(usual))

const requests = {
  list: v.object({
    workspaceId: id,
    folderId: v.optional(id),
    documentId: v.optional(v.string()),
    search: v.optional(v.pipe(v.string(), v.trim()), ''),
    page: count(1, 100_000),
    limit: count(50, 200),
  }),
  download: v.object({
    ...place,
    action: v.literal('download'),
    as: v.optional(v.literal('link')),
    link: v.optional(v.string()),
  }),
  remove: v.object(place),
  change: v.variant('action', [
    v.object({ ...place, action: v.literal('sync-restriction'), isRestricted: v.picklist(['true', 'false']) }),
    v.object({ ...place, action: v.literal('set-visibility'), visibility: v.picklist(['all', 'internal']) }),
    v.object({ ...place, action: v.literal('rename'), title: v.pipe(v.string(), v.trim(), v.minLength(1)) }),
    v.object({ ...place, action: v.literal('move'), targetFolderId: v.union([v.literal('null'), id]) }),
  ]),
}

/**
 * Of a parameter that is sent twice the last value counts, as `fromEntries` overwrites the first.
 * Only the first issue is told, under the name of its field if it has one.
 */
function read<T extends v.GenericSchema>(call: FunctionCall, schema: T): v.InferOutput<T> {
  const sent = Object.fromEntries(new URL(call.request.url).searchParams)
  const { success, output, issues } = v.safeParse(schema, sent)
  if (success) return output
  throw new FunctionProblem(400, `${v.getDotPath(issues[0]) ?? 'The address'}: ${issues[0].message}`)
}

const missing = () => new FunctionProblem(404, 'The document is not there, or it is for others')
/**
 * Takes a document by its `entity_id` or by its row's `id`. A statement that uses this must pass
 * the workspace as $1 and the document as $2, and name the table `d`.
 */
const isNamed = '(d.entity_id = $2 or d.id = internal.id_in($2)) and d.workspace_id = $1'

/** What the caller may do with each document, besides reading it. */
const rights = `
  (d.workspace_id in (select my_workspaces('knowledge', 'contribute')) or d.entity_id in (select my_named_grants('page', 'edit'))
    or (d.folder_id::text in (select my_named_grants('folder', 'edit'))) is true) and d.entity_id not in (select my_closed_documents('edit'))
    and (d.folder_id in (select my_closed_folders('edit'))) is not true as can_edit,
  (d.created_by = (select auth.uid()) or d.workspace_id in (select my_workspaces('knowledge', 'manage'))
    or d.entity_id in (select my_named_grants('page', 'manage'))) and d.entity_id not in (select my_closed_documents('manage')) as can_manage`

/** Documents in whose text all these words stand. Which of them the caller sees is for the list to ask. */
const saying = ({ asService }: FunctionCall, workspaceId: string, words: string) =>
  asService((sql) =>
    sql.query<{ id: string }>(
      `select distinct d.id from kb_passages p join rag_indexed_documents d on d.id = p.document_id
       where p.words @@ internal.asked_words($2) and d.workspace_id = $1 limit 1000`,
      [workspaceId, words],
    ),
  )

async function list(call: FunctionCall, wanted: v.InferOutput<typeof requests.list>): Promise<object> {
  const { workspaceId, folderId = null, documentId = null, search, limit } = wanted
  const found = search ? await saying(call, workspaceId, search) : []
  // A null folder or document switches its condition off. A search fits a document by its title or
  // by its text, the latter through the ids found before.
  const fits = `d.workspace_id = $1 and ($2::uuid is null or d.folder_id = $2) and ($4::text is null or d.entity_id = $4)
    and (d.title ilike '%' || literal_pattern($3) || '%' or d.id = any ($5::uuid[]))`
  // The order is bound to $1 to $5 in `fits`; limit and offset follow as $6 and $7.
  const values = [workspaceId, folderId, search, documentId, found.map(({ id: one }) => one)]
  return call.asCaller(async (sql) => {
    const [row] = await sql.query<{ count: number }>(
      `select count(*)::int as count from rag_indexed_documents d where ${fits}`,
      values,
    )
    const totalCount = row?.count ?? 0
    // With 101 documents and a limit of 50 there are 3 pages, so a request for page 5 gets page 3
    // with an offset of 100. An empty list still has one page, which keeps the offset from turning
    // negative.
    const totalPages = Math.max(1, Math.ceil(totalCount / limit))
    // Of a page that has emptied itself the one before it is shown.
    const page = Math.min(wanted.page, totalPages)
    // The id settles ties in `created_at`. Without it, documents of the same moment could show up
    // on two pages or on none.
    const documents = await sql.query(
      `select d.id, d.entity_id, d.entity_type, d.title as name, d.metadata ->> 'mime_type' as mime_type, d.created_at, d.updated_at,
         d.created_by, d.folder_id, d.status, d.status as effective_status,
         case when d.status = 'processing' then 'pending' end as sync_status,
         (select count(*)::int from kb_passages p where p.document_id = d.id) as chunk_count, coalesce(d.metadata, '{}') as metadata, ${rights}
       from rag_indexed_documents d where ${fits} order by d.created_at desc, d.id limit $6 offset $7`,
      [...values, limit, (page - 1) * limit],
    )
    // The right to add comes from the workspace or from a grant on the folder, and a folder closed
    // to the caller takes it away. Without a folder the comparisons may give null, which `is true`
    // and `is not true` turn into a plain yes or no.
    const [may] = await sql.query<{ add: boolean; share: boolean }>(
      `select ($1::uuid in (select my_workspaces('knowledge', 'contribute')) or ($2::uuid::text in (select my_named_grants('folder', 'edit'))) is true)
         and ($2::uuid in (select my_closed_folders('edit'))) is not true as add,
         (select kind from managed_knowledge($2::text)) is not null as share`,
      [workspaceId, folderId],
    )
    return { documents, can_add: may?.add, can_share: may?.share, totalCount, page, limit, totalPages }
  })
}

/** For services that draw a file: as long as it takes them to fetch it. */
const untilFetched = 300

/** The file itself. The right to it is asked for each time, so that no address outlives it. */
async function send(call: FunctionCall, wanted: v.InferOutput<typeof requests.download>) {
  const { workspaceId, documentId, link } = wanted
  const { secrets, database, address } = call.backend
  const place = { bucket: workspaceId, name: documentId }
  // A link takes the place of the caller: the query below runs as the person for whom it was
  // signed, with the rights they have now. Only a missing parameter means the caller, so an empty
  // one is checked as a link.
  const reader = link === undefined ? call.caller : readerOfLink(place, link, secrets)?.caller
  if (!reader) throw new FunctionProblem(403, 'The link has expired')
  const [document] = await database.transaction(reader, (sql) =>
    sql.query<{ bucket: string; name: string | null }>(
      `select f.bucket, f.name from rag_indexed_documents d, document_file(d) f where ${isNamed}`,
      [workspaceId, documentId],
    ),
  )
  if (!document) throw missing()
  const { bucket, name } = document
  // A document without a file, an object that is not found and a failed lookup end in the same
  // 404. The lookup may use the rights of the service because the query above has settled that the
  // reader sees the document.
  const file = name && (await call.asService((sql) => findObject(sql, { bucket, name })).catch(() => undefined))
  if (!file) throw new FunctionProblem(404, 'This file no longer exists')
  // The link leads back to this function and not to the storage, so following it asks for the
  // right again.
  if (wanted.as === 'link') {
    const token = signReader(place, untilFetched, secrets, { caller: call.caller })
    const query = new URLSearchParams({ workspaceId, documentId, action: 'download', link: token })
    return { url: `${address}/functions/v1/knowledge-documents?${query}` }
  }
  const answer = download(call.request, new URL(call.request.url), file, false, call.backend.files)
  // Keeps browsers and proxies from storing a copy that could still be shown once the right is
  // gone.
  answer.headers.set('cache-control', 'no-store')
  return answer
}

async function change({ asCaller }: FunctionCall, wanted: v.InferOutput<typeof requests.change>): Promise<object> {
  const { workspaceId, documentId } = wanted
  // `set` goes into the statement as it stands, so the cases below pass fixed SQL there and hand
  // over what was sent as values, counted from $3.
  const update = (set: string, ...values: unknown[]) =>
    asCaller(async (sql) => {
      const rows = await sql.query<{ id: string; entity_id: string }>(
        `update rag_indexed_documents d set ${set} where ${isNamed} returning d.id, d.entity_id`,
        [workspaceId, documentId, ...values],
      )
      // Unknown documents and those the caller may not change both give no row, and the answer
      // does not tell which it was.
      if (rows.length === 0) throw missing()
      // A page carries its title in `pages` as well. Where no page has this id, the statement
      // changes nothing.
      if (wanted.action === 'rename')
        await sql.query('update pages set title = $2 where id = internal.id_in($1)', [documentId, wanted.title])
      return { success: true }
    })
  switch (wanted.action) {
    // `||` replaces the two keys and keeps the rest of the metadata. Without `coalesce` a null
    // there would stay null and the name would be lost.
    case 'rename':
      return update(
        `metadata = coalesce(metadata, '{}') || jsonb_build_object('title', $3::text, 'display_name', $3::text)`,
        wanted.title,
      )
    case 'move':
      // A query string carries only text, so the word "null" stands for no folder.
      return update('folder_id = $3::uuid', wanted.targetFolderId === 'null' ? null : wanted.targetFolderId)
    case 'set-visibility':
      return update(
        `metadata = coalesce(metadata, '{}') || jsonb_build_object('visibility', $3::text)`,
        wanted.visibility,
      )
    // Goes through a procedure that reports a refusal in its answer. That gives a 403 with its
    // reason, where the other changes give a 404.
    case 'sync-restriction': {
      const [row] = await asCaller((sql) =>
        sql.query<{ answer: { success: boolean; error?: string } }>('select restrict_kb_document($1, $2) as answer', [
          documentId,
          wanted.isRestricted === 'true',
        ]),
      )
      if (!row?.answer.success) throw new FunctionProblem(403, row?.answer.error ?? 'The document could not be changed')
      return { success: true }
    }
  }
}

/** What the knowledge base holds, under the rights of the signed-in person. */
export default edgeFunction(async (call) => {
  const { method, url } = call.request
  const asked = new URL(url).searchParams
  const isDownload = method === 'GET' && asked.get('action') === 'download'
  // Without signing in, only a GET for a download that carries a link gets past here; `send` then
  // checks the link.
  if (!call.userId && !(isDownload && asked.has('link'))) throw new FunctionProblem(401, 'Sign in first')
  if (method === 'PUT') return change(call, read(call, requests.change))
  if (method === 'DELETE') {
    const { workspaceId, documentId } = read(call, requests.remove)
    const gone = await call.asCaller((sql) =>
      sql.query(`delete from rag_indexed_documents d where ${isNamed} returning d.id`, [workspaceId, documentId]),
    )
    if (gone.length === 0) throw missing()
    return { success: true }
  }
  if (isDownload) return send(call, read(call, requests.download))
  // Whatever is neither PUT, DELETE nor a download is read as a request for the list.
  return list(call, read(call, requests.list))
})
