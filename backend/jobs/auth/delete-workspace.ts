import * as v from 'valibot'
import { leaveToOthers } from '~/backend/functions/files/uses/leaveToOthers'
import { noteUses } from '~/backend/functions/files/uses/noteUses'
import { pauseForgottenAds } from '~/backend/functions/marketing/ads/pauseForgottenAds'
import { job } from '~/backend/server/jobs/job'
import { limits } from '~/backend/server/limits'

type Stored = { id: string; name: string; version: string }

/** Deletes a workspace with all that belongs to it, unless that was withdrawn. After a crash it goes on where it was. */
const remove = job(v.object({ workspace_id: v.pipe(v.string(), v.uuid()) }), async ({ workspace_id }, call) => {
  const { asService, finish, backend } = call
  const [begun] = await asService(async (sql) => {
    const wanted = await sql.query(
      `update workspace_deletion_requests set status = 'deleting'
       where workspace_id = $1 and (status = 'deleting' or status = 'scheduled' and delete_at <= now()) returning id`,
      [workspace_id],
    )
    if (wanted.length > 0) {
      await sql.query('update workspaces set deleted_at = coalesce(deleted_at, now()) where id = $1', [workspace_id])
    }
    return wanted
  })
  if (!begun) return
  // Afterwards nobody here could stop them.
  await pauseForgottenAds(call, workspace_id)
  await noteUses(call)
  const some = `select id, name, version from storage.objects where name like $1 limit 500`
  for (;;) {
    const files = await asService((sql) => sql.query<Stored>(some, [`${workspace_id}/%`]))
    if (files.length === 0) break
    const names = files.map(({ name }) => name)
    await leaveToOthers(call, workspace_id, names)
    // A row without bytes is found again, bytes without a row are not.
    await backend.files.remove(files.map(({ version }) => version))
    const ids = files.map(({ id }) => id)
    await asService((sql) => sql.query('delete from storage.objects where id = any ($1::uuid[])', [ids]))
  }
  await finish((sql) => sql.query('delete from workspaces where id = $1', [workspace_id]))
})

/** What is left goes in one step, or a part of it could stay for ever. */
export default { ...remove, patience: limits.databaseAtOnce.wholeCompany }
