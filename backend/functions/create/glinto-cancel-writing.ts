import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({ writing_id: v.pipe(v.string(), v.uuid()) })

/** Nobody waits for a script any more: what is still being written is not kept. */
export default edgeFunction(async ({ request, userId, asService }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { writing_id } = await readBody(request, body)
  const forget = 'delete from internal.given_answers where (user_id, request_id) = ($1, $2) and answer is null'
  await asService((sql) => sql.query(forget, [userId, writing_id]))
  return { ok: true }
})
