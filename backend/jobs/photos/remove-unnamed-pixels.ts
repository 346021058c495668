import { noteUses } from '~/backend/functions/files/uses/noteUses'
import { repeatedJob } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

const old = `
  select name, internal.is_used(bucket_id, name) as is_used from storage.objects
  where bucket_id = 'photo-layers' and created_at < now() - interval '7 days' and name ~>~ $1 order by name using ~<~ limit 500`

/** Pixels belong to no record: those that nothing shows any more are found here. */
export default repeatedJob(24 * 60, async (call) => {
  await noteUses(call)
  let last: string | undefined = ''
  while (last !== undefined) {
    const after: string = last
    // oxlint-disable-next-line no-await-in-loop -- some at a time, so that others are served in between
    last = await call.asService(async (sql) => {
      const files = await sql.query<{ name: string; is_used: boolean }>(old, [after])
      const names = files.filter(({ is_used }) => !is_used).map(({ name }) => name)
      if (names.length > 0) await runLater(sql, 'remove-files', { bucket: 'photo-layers', names })
      return files.at(-1)?.name
    })
  }
})
