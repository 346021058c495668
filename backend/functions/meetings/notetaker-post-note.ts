import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({
  transcription_id: id,
  channel_id: id,
  /** Whether everybody there may open the recording, too. */
  opens: v.boolean(),
})

type Note = { title: string; summary: string | null; is_own: boolean }

const share = `
  insert into notetaker_shares (workspace_id, transcription_id, user_id, shared_with)
  select c.workspace_id, $1, $3, m.user_id from chat_channels c join chat_channel_members m on m.channel_id = c.id
  where c.id = $2 and m.user_id <> $3 on conflict (transcription_id, shared_with) do nothing`

/** Posts what a recording says in a few words to a conversation, with the rights of whoever asks. */
export default edgeFunction(async (call) => {
  const { transcription_id, channel_id, opens } = await readBody(call.request, body)
  const note = await call.asCaller(async (sql) => {
    const [found] = await sql.query<Note>(
      `select coalesce(title, 'Meeting recording') as title, summary ->> 'summary' as summary, id in (select my_own_recordings()) as is_own
       from notetaker_transcriptions where id = $1`,
      [transcription_id],
    )
    if (!found) throw new FunctionProblem(404, 'This recording no longer exists')
    const place = `${call.backend.address}/intelligence/live/ai-notes/${transcription_id}`
    const [message] = await sql.query(
      `insert into chat_messages (workspace_id, channel_id, user_id, content)
       select workspace_id, id, auth.uid(), $2 from chat_channels where id = $1 returning id`,
      [channel_id, [`**${found.title}**`, found.summary, place].filter(Boolean).join('\n')],
    )
    if (!message) throw new FunctionProblem(404, 'You are not in this conversation')
    return found
  })
  if (opens && note.is_own) await call.asService((sql) => sql.query(share, [transcription_id, channel_id, call.userId]))
  return { posted: true }
})
