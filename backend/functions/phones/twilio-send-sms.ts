import { randomUUID } from 'node:crypto'
import * as v from 'valibot'
import { telephonyOf } from '~/backend/functions/phones/provider/telephony'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sendText } from './texts/sendText'

const id = v.pipe(v.string(), v.uuid())
const text = v.object({
  /** Sent again with the same id it stays one text. */
  id: v.optional(id),
  phoneNumberId: id,
  to: v.pipe(v.string(), v.maxLength(40)),
  body: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(1600)),
})

/** Answers in a conversation by text that the caller has taken over, from its number. */
export default edgeFunction(async (call) => {
  const { id: textId = randomUUID(), phoneNumberId, to, body } = await readBody(call.request, text)
  if (telephonyOf(call) === 'none') throw new FunctionProblem(503, 'Telephony is not connected')
  await call.asCaller((sql) => sql.query('select answer_text($1, $2, $3, $4)', [phoneNumberId, to, body, textId]))
  const problem = await sendText(call, textId)
  if (problem) throw new FunctionProblem(502, problem)
  return { id: textId }
})
