import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'

const removal = `
  delete from storage.objects o where bucket_id = 'assets' and name = $1
    and not exists (select from assets where metadata ->> 'storageKey' = o.name)
    and not exists (select from asset_versions where storage_key = o.name)
  returning version`

/** Removes a copy that was made to be looked at, unless it has become a file of a workspace since. */
export default job(v.object({ name: v.string() }), async ({ name }, { backend, finish }) => {
  const removed = await finish((sql) => sql.query<{ version: string }>(removal, [name]))
  await backend.files.remove(removed.map(({ version }) => version))
})
