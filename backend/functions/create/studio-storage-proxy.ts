import * as v from 'valibot'
import { edgeFunction, type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { findProject, isProjectId } from './projects/projectRow'

const wish = v.object({ storageKey: v.pipe(v.string(), v.minLength(1), v.maxLength(500)) })

type Place = { version: string; size: number }

/** Files lie in the folder of the record that names them; whoever may read that may read its content. */
async function isReadable({ asCaller }: FunctionCall, key: string): Promise<boolean> {
  const [workspace, id = ''] = key.split('/')
  if (!isProjectId(id)) return false
  const [template] = await asCaller((sql) =>
    sql.query<{ is_own: boolean }>(
      'select workspace_id::text = $2 as is_own from design_templates where id = $1 and content_storage_key = $3',
      [id, workspace, key],
    ),
  )
  if (template) return template.is_own
  const project = await asCaller((sql) => findProject(sql, id))
  return project.workspace_id === workspace && project.content_storage_key === key
}

/** The stored content of one template or project that the caller may read. The bucket itself stays closed. */
export default edgeFunction(async (call) => {
  const { request, userId, asService, backend } = call
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { storageKey } = await readBody(request, wish)
  const [file] = (await isReadable(call, storageKey))
    ? await asService((sql) =>
        sql.query<Place>(
          `select version, (metadata ->> 'size')::int as size from storage.objects
           where name = $1 and bucket_id in ('design-content', 'project-data') limit 1`,
          [storageKey],
        ),
      )
    : []
  if (!file) throw new FunctionProblem(404, 'This content no longer exists')
  const text = await new Response(backend.files.read(file.version, 0, file.size - 1)).text()
  const { success, output } = v.safeParse(v.pipe(v.string(), v.parseJson()), text)
  // The oldest are a drawing alone.
  return { content: success ? output : text }
})
