import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const wish = v.object({ storageKey: v.pipe(v.string(), v.minLength(1), v.maxLength(500)) })

type Place = { version: string; size: number }

/** Whatever template or project of the caller names the file; it has to lie in the folder of that very record. */
const ownFile = `
  select id from design_templates where content_storage_key = $1 and starts_with($1, workspace_id || '/' || id || '/')
  union all
  select id from studio_projects where content_storage_key = $1 and starts_with($1, workspace_id || '/' || id || '/')
  limit 1`

/** The stored content of one template or project that the caller may read. The bucket itself stays closed. */
export default edgeFunction(async ({ request, userId, asCaller, asService, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Nobody is signed in')
  const { storageKey } = await readBody(request, wish)
  const [record] = await asCaller((sql) => sql.query(ownFile, [storageKey]))
  const [file] = record
    ? await asService((sql) =>
        sql.query<Place>(
          `select version, (metadata ->> 'size')::int as size from storage.objects
           where name = $1 and bucket_id in ('design-content', 'project-data') limit 1`,
          [storageKey],
        ),
      )
    : []
  if (!file) throw new FunctionProblem(404, 'There is no such content')
  const text = await new Response(backend.files.read(file.version, 0, file.size - 1)).text()
  const { success, output } = v.safeParse(v.pipe(v.string(), v.parseJson()), text)
  // The oldest are a drawing alone.
  return { content: success ? output : text }
})
