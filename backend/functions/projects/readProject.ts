import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { findProject } from './projectRow'

type StoredFile = { version: string; metadata: { size: number } }

/**
 * A project with its content, which lies in a file once it has been saved. The file is passed on as it is: a large design
 * would take long to read and write again.
 */
export async function readProject(
  { backend, asService }: FunctionCall,
  as: <T>(work: (sql: Sql) => Promise<T>) => Promise<T>,
  id: string | null,
): Promise<Response | object> {
  const project = await as((sql) => findProject(sql, id))
  const { content_storage_key: key, workspace_id } = project
  if (!key) return project
  // Whoever sees a project sees its content, also without a right to the files of its workspace, but no other file.
  const readFile = key.startsWith(`${workspace_id}/`) ? asService : as
  const [file] = await readFile((sql) =>
    sql.query<StoredFile>(
      `select version, metadata from storage.objects where bucket_id = 'design-content' and name = $1`,
      [key],
    ),
  )
  // Answered without its content it would open empty, and the next save would make it so.
  if (!file) throw new FunctionProblem(500, 'The content of this project is missing')
  const content = await new Response(backend.files.read(file.version, 0, file.metadata.size - 1)).text()
  const row = JSON.stringify({ ...project, content: undefined, pages_json: undefined })
  return new Response(`${row.slice(0, -1)},"content":${content}}`, { headers: { 'content-type': 'application/json' } })
}
