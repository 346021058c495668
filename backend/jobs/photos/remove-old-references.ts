import { repeatedJob } from '~/backend/server/jobs/job'

const old = `
  delete from storage.objects where bucket_id = 'assets' and created_at < now() - interval '1 day'
    and name ~ '^[0-9a-f-]{36}/mockup-ref/'
  returning version`

/** Removes pictures that were stored only to be seen by an AI provider. */
export default repeatedJob(60, async ({ finish, backend }) => {
  const removed = await finish((sql) => sql.query<{ version: string }>(old))
  await backend.files.remove(removed.map(({ version }) => version))
})
