import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { findProject } from './projectRow'

type StoredFile = { version: string; metadata: { size: number } }

/**
 * A project with its content, which lies in a file once it has been saved. The file is passed on as it is: a large design
 * would take long to read and write again.
 */
export async function readProject(
  { backend }: FunctionCall,
  as: <T>(work: (sql: Sql) => Promise<T>) => Promise<T>,
  id: string | null,
): Promise<Response | object> {
  const { project, file } = await as(async (sql) => {
    const project = await findProject(sql, id)
    const [file] = await sql.query<StoredFile>(
      `select version, metadata from storage.objects where bucket_id = 'design-content' and name = $1`,
      [project.content_storage_key],
    )
    return { project, file }
  })
  if (!project.content_storage_key) return project
  // Answered without its content it would open empty, and the next save would make it so.
  if (!file) throw new FunctionProblem(500, 'The content of this project is missing')
  const content = await new Response(backend.files.read(file.version, 0, file.metadata.size - 1)).text()
  const row = JSON.stringify({ ...project, content: undefined, pages_json: undefined })
  return new Response(`${row.slice(0, -1)},"content":${content}}`, { headers: { 'content-type': 'application/json' } })
}
