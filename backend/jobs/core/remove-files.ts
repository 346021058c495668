import * as v from 'valibot'
import { noteUses } from '~/backend/functions/files/uses/noteUses'
import { job } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

const unused = `
  delete from storage.objects where bucket_id = $1 and name = any ($2) and not internal.is_used(bucket_id, name) returning version`
const stayed = 'select name from storage.objects where bucket_id = $1 and name = any ($2)'

const week = 7 * 24 * 3_600_000

/** Removes stored files for good, as far as nothing uses them any more. It asks again about the others a week later. */
export default job(v.object({ bucket: v.string(), names: v.array(v.string()) }), async ({ bucket, names }, call) => {
  await noteUses(call)
  const removed = await call.finish(async (sql) => {
    const files = await sql.query<{ version: string }>(unused, [bucket, names])
    const left = await sql.query<{ name: string }>(stayed, [bucket, names])
    const at = new Date(Date.now() + week)
    if (left.length > 0) await runLater(sql, 'remove-files', { bucket, names: left.map(({ name }) => name) }, { at })
    return files
  })
  // Should the server end at this moment, its next start removes bytes without a row.
  await call.backend.files.remove(removed.map(({ version }) => version))
})
