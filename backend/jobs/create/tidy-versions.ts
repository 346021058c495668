import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

const payload = v.object({ project_id: v.string() })
const dropped = 'select bucket, array_agg(name) as names from internal.drop_passing_versions($1) group by bucket'

/** Keeps the versions of a project at which its work came to rest. */
export default job(payload, ({ project_id }, { finish }) =>
  finish(async (sql) => {
    const files = await sql.query<{ bucket: string; names: string[] }>(dropped, [project_id])
    // Somebody who has just opened the project or its link may still be reading one.
    const at = new Date(Date.now() + 3_600_000)
    for (const { bucket, names } of files) await runLater(sql, 'remove-files', { bucket, names }, { at })
  }),
)
