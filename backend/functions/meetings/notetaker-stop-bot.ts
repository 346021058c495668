import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { noteTaker, tellOfBot } from './bots/noteTaker'

const body = v.object({ id: v.pipe(v.string(), v.uuid()) })
type Bot = { bot_id: string | null; bot_status: string }

/** Has the caller's note-taker leave. What it has recorded until then it still brings back. */
export default edgeFunction(async (call) => {
  const { id } = await readBody(call.request, body)
  const [bot] = await call.asCaller((sql) =>
    sql.query<Bot>('select bot_id, bot_status from notetaker_scheduled_recordings where id = $1', [id]),
  )
  if (!bot || !call.userId) throw new FunctionProblem(404, 'This note-taker no longer exists')
  const answer = bot.bot_id ? await noteTaker()?.(`bots/${encodeURIComponent(bot.bot_id)}/leave`) : undefined
  if (answer && !answer.ok && answer.status !== 404)
    throw new FunctionProblem(502, 'The note-taker could not be stopped')
  // One that recorded tells of its end itself.
  const isOver = !answer?.ok || bot.bot_status !== 'recording'
  const status = isOver ? 'cancelled' : 'processing'
  await call.asService((sql) =>
    sql.query(
      `update notetaker_scheduled_recordings set bot_status = $2 where id = $1 and bot_status in ('joining', 'waiting', 'recording')`,
      [id, status],
    ),
  )
  tellOfBot(call.backend, call.userId, status, id)
  return { status }
})
