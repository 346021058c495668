import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

const payload = v.object({ project_id: v.string() })

/** Keeps the versions of a project at which its work came to rest. */
export default job(payload, ({ project_id }, { finish }) =>
  finish(async (sql) => {
    const files = await sql.query('select * from internal.drop_passing_versions($1)', [project_id])
    // Somebody who has just opened the project or its link may still be reading one.
    const at = new Date(Date.now() + 3_600_000)
    if (files.length > 0) await runLater(sql, 'remove-unread-files', { files }, { at })
  }),
)
