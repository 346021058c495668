import * as v from 'valibot'
import { job } from '~/backend/server/jobs/job'

const payload = v.object({ files: v.array(v.object({ bucket: v.string(), name: v.string() })) })

/** Removes files of projects, except those that a project, a template or a version reads. */
export default job(payload, async ({ files }, { backend, finish }) => {
  const removed = await finish((sql) =>
    sql.query<{ version: string }>('select version from internal.drop_unread_files($1::jsonb) as version', [
      JSON.stringify(files),
    ]),
  )
  await backend.files.remove(removed.map(({ version }) => version))
})
