import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { detectMeetingProvider } from '~/packages/core/meetings/meetingProviders'
import { noteTaker, sendBot } from './bots/noteTaker'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({
  /** Made by the page: asked twice, one note-taker comes. */
  id,
  workspace_id: id,
  meeting_url: v.pipe(v.string(), v.trim(), v.maxLength(2000), v.url()),
  title: v.optional(v.pipe(v.string(), v.maxLength(500))),
})

/** Sends the caller's note-taker to a meeting elsewhere. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const asked = await readBody(call.request, body)
  if (!asked.meeting_url.startsWith('https://')) throw new FunctionProblem(400, 'The link has to begin with https://')
  if (!detectMeetingProvider(asked.meeting_url, [new URL(call.backend.address).host])?.recordable)
    throw new FunctionProblem(400, 'Rooms of Zorvex record themselves. Choose “AI notes” in the room')
  if (!noteTaker()) throw new FunctionProblem(409, 'The note-taker is not connected')
  const [member] = await call.asCaller((sql) =>
    sql.query('select from my_workspaces() id where id = $1', [asked.workspace_id]),
  )
  if (!member) throw new FunctionProblem(403, 'You do not belong to this workspace')
  const [row] = await call.asService((sql) =>
    sql.query<{ id: string }>(
      `insert into notetaker_scheduled_recordings as s (id, user_id, workspace_id, meeting_url, title, bot_status, scheduled_at)
       values ($1, $2, $3, $4, $5, 'joining', now()) on conflict (id) do update set id = s.id where s.user_id = $2 returning id`,
      [asked.id, call.userId, asked.workspace_id, asked.meeting_url, asked.title ?? null],
    ),
  )
  if (!row) throw new FunctionProblem(404, 'This note-taker no longer exists')
  if (!(await sendBot(call.asService, call.backend, row.id)))
    throw new FunctionProblem(502, 'The note-taker could not join this meeting')
  return { id: row.id }
})
