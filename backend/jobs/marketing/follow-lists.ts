import { repeatedJob } from '~/backend/server/jobs/job'

const waiting = `
  select q.id from hub_email_sequences q join contact_segments l on l.id = q.list_id and l.is_dynamic
  where q.status = 'active' and q.trigger_type = 'list_added'`

/** Begins sequences for whoever has come to meet the conditions of their list. */
export default repeatedJob(5, async ({ asService }) => {
  for (const { id } of await asService((sql) => sql.query<{ id: string }>(waiting))) {
    // oxlint-disable-next-line no-await-in-loop -- each on its own, so that none waits for all
    await asService((sql) => sql.query('select internal.follow_list($1, true)', [id]))
  }
})
