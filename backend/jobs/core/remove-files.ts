import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'

/** Removes stored files for good. The bytes go first: a row without them is found again, bytes without a row are not. */
export default job(v.object({ bucket: v.string(), names: v.array(v.string()) }), async ({ bucket, names }, call) => {
  const files = await call.asService((sql) =>
    sql.query<{ version: string }>('select version from storage.objects where bucket_id = $1 and name = any ($2)', [
      bucket,
      names,
    ]),
  )
  await call.backend.files.remove(files.map(({ version }) => version))
  await call.finish((sql) =>
    sql.query('delete from storage.objects where bucket_id = $1 and name = any ($2)', [bucket, names]),
  )
})
