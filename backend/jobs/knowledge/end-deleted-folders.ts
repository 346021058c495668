import { repeatedJob } from '~/backend/server/jobs/job'

/** Thirty days after a folder was deleted nobody can bring it back any more. */
export default repeatedJob(60, ({ finish }) =>
  finish(async (sql) => {
    const isOver = `deleted_at < now() - interval '30 days'`
    await sql.query(`delete from pages where ${isOver}`)
    await sql.query(`delete from knowledge_folders where ${isOver}`)
  }),
)
