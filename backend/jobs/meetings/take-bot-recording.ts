import { Readable } from 'node:stream'
import * as v from 'valibot'
import { fetchOutsideFile } from '~/backend/functions/core/fetching/fetchPublicFile'
import { tellOfBot } from '~/backend/functions/meetings/bots/noteTaker'
import { service } from '~/backend/server/database/database'
import { job, type JobCall } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'
import { upload } from '~/backend/server/storage/upload'
import { processingStages, textOfTurns } from '~/packages/core/meetings/recording'

const turn = v.object({ speaker: v.string(), text: v.string(), start: v.number(), end: v.number() })

/** What a note-taker brings back. */
export const takenRecording = {
  recording: v.nullish(v.object({ url: v.pipe(v.string(), v.url()) })),
  transcript: v.nullish(v.array(turn)),
  seconds: v.nullish(v.number()),
  started_at: v.nullish(v.string()),
}

type Bot = {
  user_id: string
  workspace_id: string
  title: string | null
  scheduled_at: string
  template_id: string | null
}

const kinds = /^(?:(?:audio|video)\/[\w.+-]+)/
const endings: Record<string, string> = {
  'audio/mpeg': 'mp3',
  'audio/mp4': 'm4a',
  'audio/wav': 'wav',
  'video/mp4': 'mp4',
}

/** Stores the film or the sound where those lie that people record themselves. */
async function storeFile(url: string, folder: string, { backend }: JobCall) {
  const file = await fetchOutsideFile(url)
  try {
    const type = kinds.exec(file.headers['content-type'] ?? '')?.[0]
    if (!type) throw new Error('The note-taker brought back neither sound nor video')
    const isFilm = type.startsWith('video/')
    const name = `${folder}/${isFilm ? 'video' : 'audio'}.${endings[type] ?? 'webm'}`
    const sent: RequestInit & { duplex: 'half' } = {
      method: 'POST',
      headers: { 'content-type': type },
      body: Readable.toWeb(file) as ReadableStream,
      duplex: 'half',
    }
    const request = new Request(backend.address, sent)
    await upload(request, { place: { bucket: 'auto-live', name }, caller: service, replace: true }, backend)
    return isFilm ? { video_url: name } : { audio_url: name }
  } finally {
    file.destroy()
  }
}

/** Makes a recording of what a note-taker brought back. It has the id of the note-taker, so that it comes once. */
export default job(v.object({ id: v.string(), ...takenRecording }), async (sent, call) => {
  const { id, recording, transcript, started_at } = sent
  const [bot] = await call.asService((sql) =>
    sql.query<Bot>(
      `select s.user_id, s.workspace_id, s.title, s.scheduled_at::text, u.default_template_id as template_id
       from notetaker_scheduled_recordings s left join notetaker_user_settings u on u.user_id = s.user_id
       where s.id = $1 and bot_status = 'processing' and transcription_id is null`,
      [id],
    ),
  )
  if (!bot) return
  const hasWords = Boolean(transcript?.length)
  const isEmpty = !recording && !hasWords
  const folder = `${bot.user_id}/notetaker_transcriptions/${id}`
  const media = recording ? { storage_path: folder, ...(await storeFile(recording.url, folder, call)) } : {}
  const seconds = sent.seconds ?? transcript?.at(-1)?.end
  const row = {
    id,
    user_id: bot.user_id,
    created_by: bot.user_id,
    workspace_id: bot.workspace_id,
    title: bot.title,
    template_id: bot.template_id,
    recording_type: 'meeting_bot',
    started_at: started_at ?? bot.scheduled_at,
    duration_seconds: seconds === undefined ? null : Math.round(seconds),
    text: hasWords ? textOfTurns(transcript!) : null,
    speakers: hasWords ? transcript : null,
    // The service knows the speakers by their names. Nobody has to find them out again.
    processing_status: Object.fromEntries(
      processingStages.map((stage) => [stage, stage === 'detecting_speakers' && hasWords ? 'complete' : 'pending']),
    ),
    ...media,
  }
  await call.finish(async (sql) => {
    if (!isEmpty) {
      await sql.query(
        `insert into notetaker_transcriptions (${Object.keys(row).join(', ')})
         select ${Object.keys(row).join(', ')} from jsonb_populate_record(null::notetaker_transcriptions, $1::jsonb) on conflict do nothing`,
        [JSON.stringify(row)],
      )
      await runLater(sql, 'process-recording', { id }, { key: id })
    }
    await sql.query(
      `update notetaker_scheduled_recordings set bot_status = $2, transcription_id = $3, failure = $4 where id = $1`,
      [id, isEmpty ? 'failed' : 'done', isEmpty ? null : id, isEmpty ? 'Nothing was recorded' : null],
    )
  })
  tellOfBot(call.backend, bot.user_id, isEmpty ? 'failed' : 'done', id)
})
