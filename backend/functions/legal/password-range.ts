import * as v from 'valibot'
import { sendOutside } from '~/backend/server/connections/sendOutside'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'

/** With words of its own: without them what was sent in place of it would stand in the log, and that could be a whole hash. */
const refusal = 'That could not be done. Reload the page and try again'
const body = v.object({ prefix: v.pipe(v.string(refusal), v.regex(/^[0-9A-F]{5}$/, refusal)) })
/** A large vault asks for thousands at once. */
const asks = limiter(10_000, 60 * 60_000)

/** The hashes of leaked passwords that begin alike. The service learns neither which one is meant nor who asks. */
export default edgeFunction(async ({ request, userId }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { prefix } = await readBody(request, body)
  const address = process.env.PASSWORD_RANGES_ADDRESS
  if (!address) return { isConnected: false }
  if (!asks.take(userId)) throw new FunctionProblem(429, 'Too many attempts. Wait a minute')
  const url = `${address.replace(/\/$/, '')}/${prefix}`
  const headers = { 'add-padding': 'true' }
  const answer = await sendOutside({ title: 'The service of leaked passwords' }, { url, headers })
  return { isConnected: true, status: answer.status, range: answer.ok ? await answer.text() : '' }
})
