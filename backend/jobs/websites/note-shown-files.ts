/*
 * Reads the saved content of a project, works out the files shown in it and keeps that list in one
 * row for each project.
 */
import * as v from 'valibot'
import { readContent, shownFiles } from '~/backend/functions/create/projects/designFiles'
import { callFor } from '~/backend/server/functions/callFor'
import { job } from '~/backend/server/jobs/job'

/** Notes which files a website or a newsletter shows, once it has been saved. */
export default job(v.object({ project_id: v.string() }), async ({ project_id }, call) => {
  const [project] = await call.asService((sql) =>
    sql.query<{ workspace_id: string }>('select workspace_id from studio_projects where id = $1', [project_id]),
  )
  // A project that is gone needs no list.
  if (!project) return
  const { content } = await readContent(callFor(null, call), project_id)
  // The new list replaces the old one whole, so files no longer shown drop out.
  await call.finish((sql) =>
    sql.query(
      `insert into internal.shown_files values ($1, $2, $3)
       on conflict (project_id) do update set workspace_id = excluded.workspace_id, files = excluded.files`,
      [project_id, project.workspace_id, shownFiles(content)],
    ),
  )
})
