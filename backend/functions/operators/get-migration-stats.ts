import { countOldContacts, knowsGlimmora } from '~/backend/server/connections/glimmora'
import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { requireOperator } from './rollout/requireOperator'

/** How many contacts the old platform has, or why it does not say. */
export default edgeFunction(async (call) => {
  await requireOperator(call, 'people.view')
  const nothing = {
    total_contacts: null,
    max_id: null,
    fetched_at: new Date().toISOString(),
    error: null,
    upstream_status: null,
    upstream_body_preview: null,
  }
  if (!knowsGlimmora()) return { ...nothing, status: 'not_connected' }
  try {
    const size = await countOldContacts()
    if ('max_id' in size) return { ...nothing, ...size, status: 'ok' }
    const { status, body } = size
    return { ...nothing, status: 'unavailable', upstream_status: status, upstream_body_preview: body }
  } catch (error) {
    if (!(error instanceof FunctionProblem)) throw error
    return { ...nothing, status: 'unavailable', error: error.message }
  }
})
