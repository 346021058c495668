/*
 * Lists, creates, duplicates and bins the documents of a workspace for a signed-in caller. The
 * action in the body selects both the schema that checks it and the branch that carries it out.
 * Listing and creating run their own SQL through asCaller, while copying and binning go to the
 * functions that projects use.
 */
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { countWords } from '~/packages/core/documents/countWords'
import { binProjects } from '~/backend/functions/create/projects/binProjects'
import { copyProject } from '~/backend/functions/create/projects/copyProject'
import { findProject, projectId, projectName } from '~/backend/functions/create/projects/projectRow'

const newDocument = v.object({
  action: v.literal('create'),
  id: projectId,
  workspace_id: projectId,
  name: projectName,
  content: v.optional(v.string(), ''),
  page_settings: v.optional(v.looseObject({})),
  folder_id: v.optional(v.nullable(projectId)),
  /** What it was begun from. */
  source_template_id: v.optional(projectId),
})

const body = v.variant('action', [
  v.object({ action: v.literal('list'), workspace_id: projectId, search: v.optional(v.string(), '') }),
  newDocument,
  v.object({ action: v.literal('trash'), id: projectId }),
  v.object({ action: v.literal('duplicate'), id: projectId, copy_of: projectId, name: projectName }),
])

/** Those whose names hold every sought word, the newest first, without what stands in them. */
async function listDocuments({ asCaller }: FunctionCall, workspaceId: string, search: string): Promise<object> {
  // The search is trimmed and split at white space, and each word has to match somewhere in the
  // name, so `diary kiln` also finds `Kiln diary`. An empty search splits into one empty word, not
  // into none. The id settles the order of documents changed at the same moment, and whatever
  // comes after the first 1000 is left out.
  const projects = await asCaller((sql) =>
    sql.query(
      `select id, name, coalesce(product_mode, 'document') as "productMode", word_count, thumbnail_url, folder_id, created_by,
         created_at, updated_at
       from workspace_document_projects
       where workspace_id = $1 and trashed_at is null and is_archived is not true
         and internal.plain_letters(name) like all (
           select '%' || literal_pattern(word) || '%' from regexp_split_to_table(internal.plain_letters(btrim($2)), '\\s+') word)
       order by updated_at desc, id limit 1000`,
      [workspaceId, search],
    ),
  )
  return { projects }
}

/** Sent again with the same id, the request finds what it has made. */
async function createDocument({ asCaller }: FunctionCall, wanted: v.InferOutput<typeof newDocument>): Promise<object> {
  const { id, workspace_id, name, content, page_settings = null, folder_id = null, source_template_id = null } = wanted
  // Missing settings stay null and so are stored as an SQL null, not as the JSON value `null`.
  const settings = page_settings && JSON.stringify(page_settings)
  return asCaller(async (sql) => {
    // A folder that is not found in this workspace yields null, so the document is made without
    // one instead of failing. When the id is taken, nothing is written, and the lookup that
    // follows answers with the row as it stands, whatever name or content came this time.
    await sql.query(
      `insert into workspace_document_projects
         (id, workspace_id, name, project_type, content, word_count, page_settings, folder_id, source_template_id)
       values ($1, $2, $3, 'document', $4, $5, $6::jsonb, (select id from folders where id = $7 and workspace_id = $2), $8)
       on conflict (id) do nothing`,
      [id, workspace_id, name, content, countWords(content), settings, folder_id, source_template_id],
    )
    return findProject(sql, id)
  })
}

/** The documents of a workspace, for their own editor: the same projects as everywhere, under the same rights. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const wanted = await readBody(call.request, body)
  if (wanted.action === 'list') return listDocuments(call, wanted.workspace_id, wanted.search)
  if (wanted.action === 'create') return createDocument(call, wanted)
  if (wanted.action === 'duplicate') return copyProject(call, wanted)
  // What pages call `trash` is the action `delete` of binProjects, which takes a list of ids.
  return binProjects(call, { ids: [wanted.id], action: 'delete' })
})
