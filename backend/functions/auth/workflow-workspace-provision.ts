import * as v from 'valibot'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'

/** Workflows live in the company's own workspace. */
export default edgeFunction(async (call) => {
  const { omnar_tenant_id } = await readBody(call.request, v.object({ omnar_tenant_id: v.string() }))
  await requireMember(call, omnar_tenant_id)
  return { workspace_id: omnar_tenant_id }
})
