import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const uuid = v.pipe(v.string(), v.uuid())
const maybe = v.fallback(v.nullish(v.string()), null)
const body = v.object({
  transcription_id: uuid,
  action_item: v.object({
    id: v.string(),
    text: v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(2000)),
    assignee: maybe,
    dueDate: maybe,
    priority: maybe,
  }),
  destination: v.picklist(['task', 'chat']),
  assignee_id: v.nullish(uuid),
  /** The conversation that is told. */
  channel_id: v.nullish(uuid),
})

/** Makes a task of a promise, or tells a conversation of it: with the rights of whoever asks, and a way back to where it was said. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, body)
  const { transcription_id, action_item: item, destination, assignee_id, channel_id } = asked
  return call.asCaller(async (sql) => {
    const [recording] = await sql.query<{ workspace_id: string; title: string | null }>(
      'select workspace_id, title from notetaker_transcriptions where id = $1',
      [transcription_id],
    )
    if (!recording) throw new FunctionProblem(404, 'This recording no longer exists')
    if (destination === 'task') {
      const [task] = await sql.query<{ id: string }>(
        `insert into hub_tasks (workspace_id, title, priority, due_date, assigned_to, linked_recording_id, source)
         values ($1, $2, $3, $4, $5, $6, 'meeting') returning id`,
        [
          recording.workspace_id,
          item.text,
          item.priority ?? 'medium',
          /^\d{4}-\d\d-\d\d$/.test(item.dueDate ?? '') ? item.dueDate : null,
          assignee_id ?? call.userId,
          transcription_id,
        ],
      )
      await sql.query('select update_action_item($1, $2, $3::jsonb)', [
        transcription_id,
        item.id,
        JSON.stringify({ taskId: task?.id, assigneeId: assignee_id ?? call.userId }),
      ])
      return { destination, id: task?.id }
    }
    if (!channel_id) throw new FunctionProblem(400, 'Choose a conversation')
    const place = `${call.backend.address}/intelligence/live/ai-notes/${transcription_id}?tab=actions`
    const words = [item.assignee ? `${item.assignee}: ${item.text}` : item.text, recording.title, place]
    const [message] = await sql.query<{ id: string }>(
      `insert into chat_messages (workspace_id, channel_id, user_id, content)
       select workspace_id, id, auth.uid(), $2 from chat_channels where id = $1 returning id`,
      [channel_id, words.filter(Boolean).join('\n')],
    )
    if (!message) throw new FunctionProblem(404, 'You are not in this conversation')
    return { destination, id: message.id }
  })
})
