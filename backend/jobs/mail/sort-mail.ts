import { repeatedJob } from '~/backend/server/jobs/job'

/** Runs the rules that wait until a mail has some age, or was read. */
export default repeatedJob(5, async ({ asService }) => {
  await asService((sql) => sql.query('select internal.sort_older_mail()'))
})
