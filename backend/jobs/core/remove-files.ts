import * as v from 'valibot'
import { noteUses } from '~/backend/functions/files/uses/noteUses'
import { job } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

const unused = `
  delete from storage.objects where bucket_id = $1 and name = any ($2) and not internal.is_used(bucket_id, name) returning version`
const stayed = 'select name from storage.objects where bucket_id = $1 and name = any ($2)'

const portion = 100
const week = 7 * 24 * 3_600_000

/** Removes stored files for good, as far as nothing uses them any more. It asks again about the others a week later. */
export default job(v.object({ bucket: v.string(), names: v.array(v.string()) }), async ({ bucket, names }, call) => {
  await noteUses(call)
  for (let start = 0; start < names.length; start += portion) {
    const some = names.slice(start, start + portion)
    const removed = await call.asService((sql) => sql.query<{ version: string }>(unused, [bucket, some]))
    // Should the server end at this moment, its next start removes bytes without a row.
    await call.backend.files.remove(removed.map(({ version }) => version))
  }
  await call.finish(async (sql) => {
    const left = (await sql.query<{ name: string }>(stayed, [bucket, names])).map(({ name }) => name)
    const at = new Date(Date.now() + week)
    if (left.length > 0) await runLater(sql, 'remove-files', { bucket, names: left }, { at })
  })
})
