import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'
import { readContent } from '~/backend/functions/create/projects/designFiles'
import { callFor } from '~/backend/server/functions/callFor'
import { brandUses } from '~/packages/core/brand/brandUses'

const stale = `select from brand_asset_uses u join workspace_design_projects d on d.id = u.design_id where u.design_id = $1 and u.is_stale`

/** Notes what a design shows of the brand, once it has been saved. */
export default job(v.object({ design_id: v.string() }), async ({ design_id }, call) => {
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
