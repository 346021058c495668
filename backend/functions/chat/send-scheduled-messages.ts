import { sendScheduledMessage } from '~/backend/server/chat/sendScheduledMessage'
import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'

/** Sends what the caller has written for a time that has come, without waiting for the job. */
export default edgeFunction(async ({ userId, asCaller, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const due = await asCaller((sql) =>
    sql.query<{ id: string }>(
      `select id from chat_scheduled_messages where status = 'pending' and scheduled_at <= now() order by scheduled_at limit 50`,
    ),
  )
  for (const { id } of due) await sendScheduledMessage(backend, id)
  return { ok: true }
})
