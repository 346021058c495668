import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { answerKeys } from './keys/answerKeys'

const body = v.looseObject({ action: v.string(), workspace_id: v.string() })

/** The keys of a workspace, for those who know it by this name. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { workspace_id, ...sent } = await readBody(call.request, body)
  return answerKeys(call, workspace_id, sent)
})
