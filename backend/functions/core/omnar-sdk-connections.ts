import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { answerKeys } from './keys/answerKeys'
import { listConnections } from './keys/listConnections'

const body = v.looseObject({
  scope: v.picklist(['secrets', 'integrations']),
  action: v.string(),
  tenant_id: v.string(),
})

/** What the person and the workspace are connected with. POST manages the keys of the workspace. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  if (call.request.method === 'GET') return listConnections(call, new URL(call.request.url).searchParams)
  const { tenant_id, ...sent } = await readBody(call.request, body)
  return answerKeys(call, tenant_id, sent)
})
