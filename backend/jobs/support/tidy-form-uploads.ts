import { repeatedJob } from '~/backend/server/jobs/job'

/** Removes files that people outside chose for a form and never sent. */
export default repeatedJob(24 * 60, async ({ asService, backend }) => {
  const removed = await asService((sql) =>
    sql.query<{ version: string }>(
      `delete from storage.objects o
       where bucket_id = 'form-uploads' and created_at between now() - interval '14 days' and now() - interval '2 days'
         and not exists (select from hub_form_submissions
           where attachments @> jsonb_build_array(jsonb_build_object('storage_key', o.name)))
         and not exists (select from hub_support_tickets
           where attachments @> jsonb_build_array(jsonb_build_object('storage_key', o.name)))
       returning version`,
    ),
  )
  await backend.files.remove(removed.map(({ version }) => version))
})
