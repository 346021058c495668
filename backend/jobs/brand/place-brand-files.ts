import * as v from 'valibot'
import { service } from '~/backend/server/database/database'
import { job } from '~/backend/server/jobs/job'
import { copyFiles } from '~/backend/server/storage/copyFiles'

type Keys = { storageKey?: string | null; thumbKey?: string | null; previewKey?: string | null }
type Asset = { id: string; file_url: string; data: Keys | null; is_private: boolean }

const publicFiles = '/storage/v1/object/public/brand-assets/'

/** Files that lie with the public ones though their folder is for some people, or the other way round. */
const misplaced = `
  with recursive private as (
    select folder_id as id from brand_folder_visibility_groups where workspace_id = $1
    union select f.id from brand_hub_folders f join private p on f.parent_id = p.id
  ), placed as (
    select id, file_url, data, coalesce(folder_id in (select id from private), false) as is_private
    from brand_hub_assets where workspace_id = $1
  )
  select * from placed where case when is_private then file_url like '${publicFiles}%'
    else data ->> 'storageKey' like $1 || '/brand_hub_assets/%' end`

/**
 * Brings files of the brand to where they belong after a folder was opened or closed: those for everyone are public, so that
 * visitors see them, too. Where a file lay before it stays for designs that show it.
 */
export default job(v.object({ workspace_id: v.string() }), async ({ workspace_id }, { asService, backend }) => {
  const assets = await asService((sql) => sql.query<Asset>(misplaced, [workspace_id]))
  for (const { id, file_url, data, is_private: isPrivate } of assets) {
    const [from, to] = isPrivate ? ['brand-assets', 'assets'] : ['assets', 'brand-assets']
    const { storageKey, thumbKey, previewKey } = data ?? {}
    const fileKey = isPrivate ? file_url.slice(publicFiles.length) : (storageKey ?? '')
    const placeOf = (key: string) => `${workspace_id}/brand_hub_assets/${id}/${key.split('/').at(-1)}`
    const keys = [fileKey, thumbKey, previewKey].filter((key) => typeof key === 'string')
    const known = await asService((sql) =>
      sql.query<{ name: string }>('select name from storage.objects where bucket_id = $1 and name = any ($2)', [
        to,
        keys.map(placeOf),
      ]),
    )
    const copies = keys
      .filter((key) => !known.some(({ name }) => name === placeOf(key)))
      .map((key) => ({ source: { bucket: from, name: key }, target: { bucket: to, name: placeOf(key) } }))
    const change = {
      storageKey: isPrivate ? placeOf(fileKey) : null,
      ...(thumbKey && { thumbKey: placeOf(thumbKey) }),
      ...(previewKey && { previewKey: placeOf(previewKey) }),
    }
    const url = isPrivate ? `/storage/v1/object/assets/${placeOf(fileKey)}` : publicFiles + placeOf(fileKey)
    const write = `update brand_hub_assets set file_url = $2, data = coalesce(data, '{}') || $3::jsonb where id = $1`
    await copyFiles(copies, service, backend, (sql) => sql.query(write, [id, url, JSON.stringify(change)]))
  }
})
