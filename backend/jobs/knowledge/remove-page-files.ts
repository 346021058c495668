import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'

/** Removes the pictures of a page that is gone. */
export default job(
  v.object({ workspace_id: v.string(), page_id: v.string() }),
  ({ workspace_id, page_id }, { finish }) =>
    finish(async (sql) => {
      const files = await sql.query<{ name: string }>(
        `select name from storage.objects where bucket_id = 'page-files' and starts_with(name, $1)`,
        [`${workspace_id}/pages/${page_id}/`],
      )
      const names = files.map(({ name }) => name)
      if (names.length > 0) await runLater(sql, 'remove-files', { bucket: 'page-files', names })
    }),
)
