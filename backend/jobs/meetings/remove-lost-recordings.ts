import { repeatedJob } from '~/backend/server/jobs/job'

/**
 * Removes media that no recording names any more: of uploads that were broken off, and of recordings that were never saved. Each
 * lies below the id of its recording.
 */
export default repeatedJob(24 * 60, ({ finish }) =>
  finish(async (sql) => {
    await sql.query(
      `select internal.run_later('remove-files', jsonb_build_object('bucket', bucket_id, 'names', jsonb_agg(name)))
       from storage.objects o where bucket_id in ('auto-live', 'recordings') and created_at < now() - interval '2 days'
         and name ~ '^[^/]+/(notetaker_transcriptions|clinic)/[0-9a-f-]{36}/'
         and not exists (select from notetaker_transcriptions r where r.id = split_part(o.name, '/', 3)::uuid)
       group by bucket_id having count(*) > 0`,
    )
    // Whose browser was lost while it recorded a meeting, and note-takers of which nobody hears any more.
    await sql.query(
      `update notetaker_scheduled_recordings set bot_status = 'failed'
       where bot_status in ('joining', 'waiting', 'recording', 'processing') and transcription_id is null and created_at < now() - interval '1 day'`,
    )
  }),
)
