import * as v from 'valibot'
import { renameProject } from '~/backend/functions/create/projects/renameProject'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'

const short = v.pipe(v.string(), v.maxLength(200))

/** What is said of a template beside its name. */
export const templateWords = {
  description: v.exactOptional(v.nullable(v.pipe(v.string(), v.maxLength(2000)))),
  /** The name of a category, or the id of a collection of the workspace. */
  category: v.exactOptional(v.nullable(short)),
  tags: v.exactOptional(v.pipe(v.array(short), v.maxLength(50))),
}

type Words = { name?: string; description?: string | null; category?: string | null; tags?: string[] }

/** Changes at once what is said of a template, whatever it holds by now. */
export async function describeTemplate(call: FunctionCall, id: string, { name, ...said }: Words): Promise<void> {
  if (name) await renameProject(call, { id, name })
  await call.asCaller((sql) =>
    sql.query(
      `update design_templates set (name, title_en, description, category, tags) = (
         select coalesce($2, t.name), coalesce($2, t.title_en), t.description, t.category, t.tags
         from jsonb_populate_record(design_templates, $3::jsonb) t) where id = $1`,
      [id, name, JSON.stringify(said)],
    ),
  )
}
