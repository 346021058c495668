import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { processingStages } from '~/packages/core/meetings/recording'

const body = v.object({
  transcription_id: v.pipe(v.string(), v.uuid()),
  /** Of a first run, where a meeting was planned with some of them only. The others can be asked for later. */
  wanted_stages: v.optional(v.array(v.picklist(processingStages))),
  reprocess_stages: v.optional(v.pipe(v.array(v.picklist(processingStages)), v.minLength(1))),
})

type Recording = { id: string; meeting_id: string | null; user_id: string }

/** Has a stored recording worked through, or only those steps that did not finish. There is one run of it at a time. */
export default edgeFunction(async (call) => {
  const { transcription_id: id, reprocess_stages, wanted_stages } = await readBody(call.request, body)
  const [recording] = await call.asCaller((sql) =>
    sql.query<Recording>(
      `select id, meeting_id, user_id from notetaker_transcriptions
       where id = $1 and (user_id = auth.uid() or id in (select my_heard_recordings()))`,
      [id],
    ),
  )
  if (!recording) throw new FunctionProblem(404, 'This recording no longer exists')
  const stages = reprocess_stages ?? [...processingStages]
  await call.asService(async (sql) => {
    await sql.query(
      `update notetaker_transcriptions set skipped_reason = null, processing_status = coalesce(processing_status, '{}')
         || (select jsonb_object_agg(stage, case when stage = any ($3) then 'pending' else 'complete' end) from unnest($2::text[]) stage)
       where id = $1`,
      [id, stages, reprocess_stages ?? wanted_stages ?? stages],
    )
    if (recording.meeting_id) await sql.query('select internal.take_promises($1)', [id])
    // Everybody who was there finds the notes by the meeting. Whoever records without having been in it tells nobody.
    if (recording.meeting_id && !reprocess_stages)
      await sql.query(
        `with there as (
           select p.user_id, m.workspace_id, '/chat/meet/' || m.meeting_code as url
           from video_meeting_participants p join meetings m on m.id = p.meeting_id join notetaker_transcriptions r on r.id = $1
           where p.meeting_id = $2 and p.user_id is not null and p.joined_at is not null and internal.is_visit_of(r, p.joined_at, p.left_at)
             and exists (select from video_meeting_participants o where o.meeting_id = $2 and o.user_id = $3 and o.joined_at is not null)
         ), known as (
           update notetaker_scheduled_recordings s set transcription_id = $1, bot_status = 'done' from there
           where s.user_id = there.user_id and s.meeting_url = there.url and s.transcription_id is null returning s.user_id)
         insert into notetaker_scheduled_recordings (user_id, workspace_id, meeting_url, bot_status, transcription_id)
         select user_id, workspace_id, url, 'done', $1 from there where user_id not in (select user_id from known)
           and not exists (select from notetaker_scheduled_recordings s where s.user_id = there.user_id and s.transcription_id = $1)`,
        [id, recording.meeting_id, recording.user_id],
      )
    await runLater(sql, 'process-recording', { id }, { key: id })
  })
  return { success: true }
})
