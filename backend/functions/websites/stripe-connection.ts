import * as v from 'valibot'
import { answerKeys } from '~/backend/functions/core/keys/answerKeys'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const body = v.object({ action: v.literal('save-key'), workspace_id: v.string(), api_key: v.string() })

/** Keeps the key of the payment provider where all connections keep theirs, if the provider knows it. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { workspace_id, api_key } = await readBody(call.request, body)
  const credentials = { restricted_api_key: api_key }
  return answerKeys(call, workspace_id, { action: 'save', integration_type: 'stripe', credentials })
})
