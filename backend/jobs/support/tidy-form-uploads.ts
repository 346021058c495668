/*
 * Deletes, once a day, uploads to which no submission or ticket refers: first their rows,
 * workspace by workspace, then the stored files.
 */
import { forEachCompany } from '~/backend/server/jobs/forEachCompany'
import { repeatedJob } from '~/backend/server/jobs/job'

/**
 * A file of one day may still be sent and is left alone, one of three days is looked at, one of
 * fifteen no longer.
 */
const unsent = `bucket_id = 'form-uploads' and created_at between now() - interval '14 days' and now() - interval '2 days'`
const companies = `select distinct split_part(name, '/', 1) as id from storage.objects where ${unsent}`
const tidy = `
  delete from storage.objects o where ${unsent} and name like $1 || '/%'
    and not exists (select from hub_form_submissions
      where attachments @> jsonb_build_array(jsonb_build_object('storage_key', o.name)))
    and not exists (select from hub_support_tickets
      where attachments @> jsonb_build_array(jsonb_build_object('storage_key', o.name)))
  returning version`

/** Removes files that people outside chose for a form and never sent. */
export default repeatedJob(24 * 60, async (call) => {
  const removed: string[] = []
  const remove = forEachCompany(call, companies, async (sql, id) => {
    const files = await sql.query<{ version: string }>(tidy, [id])
    removed.push(...files.map(({ version }) => version))
  })
  // Also runs if a workspace fails: rows already deleted no longer name their files.
  await remove.finally(() => call.backend.files.remove(removed))
})
