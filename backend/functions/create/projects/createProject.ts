import * as v from 'valibot'
import { readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { copyProject } from './copyProject'
import design from './kinds/design'
import photo from './kinds/photo'
import { kindCalled } from './projectKinds'
import { pageLength, projectId, projectName } from './projectRow'
import { readProject } from './readProject'
import { sayHowItBegins } from './sayHowItBegins'
import { keepThumbnail } from './thumbnail'

const newProject = v.object({
  id: v.optional(projectId, () => crypto.randomUUID()),
  name: projectName,
  workspace_id: projectId,
  project_type: v.optional(v.string(), 'design'),
  product_mode: v.optional(v.nullable(v.string()), null),
  book_type: v.optional(v.picklist(['design', 'template', 'restricted_design'])),
  pages: v.optional(v.array(v.looseObject({}))),
  designMetadata: v.optional(v.looseObject({})),
  width: pageLength,
  height: pageLength,
  folder_id: v.optional(v.nullable(projectId), null),
  /** What it was begun from. */
  source_template_id: v.optional(projectId),
  /** Of what was not begun here. */
  begins: v.optional(v.picklist(['copied', 'imported'])),
  thumbnail_data: v.optional(v.nullable(v.string())),
})

const copy = v.object({ id: projectId, copy_of: projectId, name: v.optional(v.string()) })

/**
 * Makes a project, new or as a copy, and answers with all that its editor opens. The page chooses its id: sent again, the
 * request finds what it has made.
 */
export async function createProject(call: FunctionCall): Promise<Response | object> {
  const wanted = await readBody(call.request, v.union([copy, newProject]))
  if ('copy_of' in wanted) return copyProject(call, wanted)
  const { pages, designMetadata, width, height, thumbnail_data, begins, ...project } = wanted
  const { id, project_type, product_mode, folder_id } = project
  // Photos are designs with a mode of their own.
  const isPhoto = product_mode === 'photo' && kindCalled(project_type) === design
  const { table, hasPages } = isPhoto ? photo : kindCalled(project_type)
  const content = pages && hasPages ? { pages, designMetadata } : undefined
  // What was begun without a connection is not lost with its folder, nor with the right to add something there.
  const [folder] = await call.asCaller((sql) =>
    sql.query<{ id: string }>(
      'select id from folders where id = $1 and workspace_id = $2 and id not in (select my_folders_below(2))',
      [folder_id, project.workspace_id],
    ),
  )
  const row = { ...project, folder_id: folder?.id, content, canvas_width: width, canvas_height: height }
  const columns = Object.keys(JSON.parse(JSON.stringify(row))).join(', ')
  await call.asCaller(async (sql) => {
    if (begins) await sayHowItBegins(sql, begins)
    await sql.query(
      `insert into ${table} (${columns}) select ${columns} from jsonb_populate_record(null::${table}, $1::jsonb)
       on conflict (id) do nothing`,
      [JSON.stringify(row)],
    )
  })
  if (thumbnail_data) await keepThumbnail(call, id, thumbnail_data)
  return readProject(call, call.asCaller, id)
}
