import * as v from 'valibot'
import { tellOfBot } from '~/backend/functions/meetings/bots/noteTaker'
import { serviceJob } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'
import { botStates } from '~/packages/core/meetings/noteTakers'
import { takenRecording } from './take-bot-recording'

const call = v.object({
  bot_id: v.string(),
  status: v.picklist([...botStates, 'failed']),
  reason: v.nullish(v.string()),
  ...takenRecording,
})

/** The service tells how far a note-taker is. News may overtake each other, so it never goes back. */
const move = `
  update notetaker_scheduled_recordings set bot_status = $2, failure = $3
  where bot_id = $1 and array_position($4::text[], bot_status) < coalesce(array_position($4::text[], $2), 99) returning id, user_id`

export default serviceJob('notetaker', call, async (sent, { finish, backend }) => {
  const { bot_id, status, reason, recording, transcript, seconds, started_at } = sent
  const isDone = status === 'done'
  // Until its recording is here it is not done for us.
  const next = isDone ? 'processing' : status
  const [bot] = await finish(async (sql) => {
    const moved = await sql.query<{ id: string; user_id: string }>(move, [bot_id, next, reason ?? null, botStates])
    const found = isDone
      ? await sql.query<{ id: string; user_id: string }>(
          `select id, user_id from notetaker_scheduled_recordings where bot_id = $1 and bot_status = 'processing'`,
          [bot_id],
        )
      : moved
    if (isDone && found[0]) {
      const { id } = found[0]
      await runLater(sql, 'take-bot-recording', { id, recording, transcript, seconds, started_at }, { key: id })
    }
    return found
  })
  if (!bot) return
  if (isDone || status === 'failed')
    backend.realtime.send(`bot-poll-stop:${bot.user_id}`, { event: 'session_ended', payload: { id: bot.id } })
  tellOfBot(backend, bot.user_id, next, bot.id)
})
