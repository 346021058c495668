/*
 * Asks the database, with the caller's own rights, to resume the AI in one conversation.
 */
import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({ communicationId: v.pipe(v.string(), v.uuid()) })

/** Gives a chat or a text conversation back to the AI. */
export default edgeFunction(async (call) => {
  const { communicationId } = await readBody(call.request, body)
  const [resumed] = await call.asCaller((sql) =>
    sql.query<{ isDone: boolean }>('select resume_conversation($1) as "isDone"', [communicationId]),
  )
  // No row and a false answer are treated alike, so success is reported only when the database
  // says that it is done.
  if (!resumed?.isDone) throw new FunctionProblem(409, 'Another agent has this conversation')
  return { success: true }
})
