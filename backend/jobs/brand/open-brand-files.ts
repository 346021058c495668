import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { job } from '~/backend/server/jobs/job'
import { copyFiles } from '~/backend/server/storage/copyFiles'

type Asset = { id: string; data: { storageKey: string; thumbKey?: string | null; previewKey?: string | null } }

/** Private files of the brand that no folder keeps from anybody. */
const opened = `
  select a.id, a.data from brand_hub_assets a
  where a.workspace_id = $1 and a.data ->> 'storageKey' like $1 || '/brand_hub_assets/%'
    and not exists (select from brand_folder_visibility_groups where folder_id in (select brand_folders_above(a.folder_id)))`

/** Brings files that are for everyone now to the public ones, so that visitors see them, too. */
export default job(v.object({ workspace_id: v.string() }), async ({ workspace_id }, { asService, backend }) => {
  const assets = await asService((sql) => sql.query<Asset>(opened, [workspace_id]))
  for (const { id, data } of assets) {
    const keys = [data.storageKey, data.thumbKey, data.previewKey].filter((key) => typeof key === 'string')
    const copies = keys.map((name) => ({
      source: { bucket: 'assets', name },
      target: { bucket: 'brand-assets', name },
    }))
    const url = `/storage/v1/object/public/brand-assets/${data.storageKey}`
    await copyFiles(copies, service, backend, (sql) =>
      sql.query(`update brand_hub_assets set file_url = $2, data = data - 'storageKey' where id = $1`, [id, url]),
    )
  }
})
