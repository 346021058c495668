import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'
import { readContent } from '~/backend/functions/create/projects/designFiles'
import { callFor } from '~/backend/server/functions/callFor'
import { brandUses } from '~/packages/core/brand/brandUses'

const stale = `select from brand_asset_uses u join workspace_design_projects d on d.id = u.design_id where u.design_id = $1 and u.is_stale`
const template = `
  select t.pages, t.project_data, t.updated_at::text as read_at from brand_asset_uses u join design_templates t on t.id = u.template_id
  where u.template_id = $1 and u.is_stale`

const payload = v.union([v.object({ design_id: v.string() }), v.object({ template_id: v.string() })])

/** Notes what a design shows of the brand, once it has been saved, or a template that has no design yet. */
export default job(payload, async (sent, call) => {
  if ('template_id' in sent) {
    const { template_id } = sent
    const [row] = await call.asService((sql) => sql.query<{ read_at: string }>(template, [template_id]))
    if (!row) return
    const { read_at, ...content } = row
    await call.finish((sql) =>
      sql.query(
        `update brand_asset_uses u set uses = $2, is_stale = t.updated_at::text <> $3
         from design_templates t where t.id = u.template_id and u.template_id = $1`,
        [template_id, brandUses(content), read_at],
      ),
    )
    return
  }
  const { design_id } = sent
  const [isWanted] = await call.asService((sql) => sql.query(stale, [design_id]))
  if (!isWanted) return
  const { key, content } = await readContent(callFor(null, call), design_id)
  const uses = brandUses(JSON.parse(content))
  await call.finish((sql) =>
    sql.query(
      `update brand_asset_uses u set uses = $2, is_stale = d.content_storage_key is distinct from $3
       from workspace_design_projects d where d.id = u.design_id and u.design_id = $1`,
      [design_id, uses, key],
    ),
  )
})
