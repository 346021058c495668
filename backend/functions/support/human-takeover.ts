import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({ communicationId: v.pipe(v.string(), v.uuid()) })

/** Takes a chat or a text conversation from the AI. The first one who asks holds it. */
export default edgeFunction(async (call) => {
  const { communicationId } = await readBody(call.request, body)
  const [taken] = await call.asCaller((sql) =>
    sql.query<{ isMine: boolean }>('select take_over_conversation($1) as "isMine"', [communicationId]),
  )
  if (!taken?.isMine) throw new FunctionProblem(409, 'Already taken over by another agent')
  return { success: true }
})
