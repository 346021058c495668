import * as v from 'valibot'
import { FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { lockProject, projectId } from './projectRow'

const body = v.object({
  id: projectId,
  pages: v.pipe(v.array(v.looseObject({})), v.minLength(1)),
  canvas_width: v.optional(v.nullable(v.number())),
  canvas_height: v.optional(v.nullable(v.number())),
  designMetadata: v.optional(v.looseObject({})),
})

/** Gives a design its first pages. The page does not wait for this, so it may arrive after a save, and then comes too late. */
export async function replacePages({ request, asCaller }: FunctionCall): Promise<object> {
  const { id, pages, designMetadata, canvas_width, canvas_height } = await readBody(request, body)
  return asCaller(async (sql) => {
    const { current_version, content_storage_key, stored_in } = await lockProject(sql, id)
    if (stored_in !== 'workspace_design_projects') throw new FunctionProblem(400, 'This project has no pages')
    if (current_version || content_storage_key) throw new FunctionProblem(409, 'The design has been saved since')
    await sql.query(
      `update workspace_design_projects set content = $2::jsonb, pages_json = null,
         canvas_width = coalesce($3, canvas_width), canvas_height = coalesce($4, canvas_height) where id = $1`,
      [id, JSON.stringify({ pages, designMetadata }), canvas_width, canvas_height],
    )
    return { id }
  })
}
