import * as v from 'valibot'
import { renameProject } from '~/backend/functions/create/projects/renameProject'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { parsePermissionPreset } from '~/packages/core/documents/permissionPreset'
import type { TemplateWords } from './keepTemplate'
import { keepRestrictions } from './saveTemplateRow'

const short = v.pipe(v.string(), v.maxLength(200))

/** What is said of a template beside its name. */
export const templateWords = {
  description: v.exactOptional(v.nullable(v.pipe(v.string(), v.maxLength(2000)))),
  /** The name of a category, or the id of a collection of the workspace. */
  category: v.exactOptional(v.nullable(short)),
  tags: v.exactOptional(v.pipe(v.array(short), v.maxLength(50))),
}

/** Documents say at once what may be done with their look. Other kinds keep their rules beside their pages. */
export const saidOfTemplate = {
  ...templateWords,
  restrictions: v.exactOptional(
    v.pipe(
      v.object({
        preset: v.picklist(['tight', 'loose', 'custom', 'unrestricted']),
        atoms: v.record(short, v.boolean()),
      }),
      v.transform((rules) => parsePermissionPreset(rules)),
    ),
  ),
}

type Words = TemplateWords & { name?: string }

/** Changes at once what is said of a template, whatever it holds by now. */
export async function describeTemplate(
  call: FunctionCall,
  id: string,
  { name, restrictions, ...said }: Words,
): Promise<void> {
  if (name) await renameProject(call, { id, name })
  if (restrictions)
    await call.asCaller(async (sql) => {
      await keepRestrictions(sql, id, restrictions)
      await sql.query(
        `update design_templates set permissions = $2::jsonb where id = $1 and project_type = 'document'`,
        [id, JSON.stringify(restrictions)],
      )
    })
  await call.asCaller((sql) =>
    sql.query(
      `update design_templates set (name, title_en, description, category, tags) = (
         select coalesce($2, t.name), coalesce($2, t.title_en), t.description, t.category, t.tags
         from jsonb_populate_record(design_templates, $3::jsonb) t) where id = $1`,
      [id, name, JSON.stringify(said)],
    ),
  )
}
