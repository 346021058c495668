import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { requireOperator } from './rollout/requireOperator'

/** All servers read the keys from one database: there is no other region to copy them to. */
export default edgeFunction(async (call) => {
  await requireOperator(call, 'credentials.edit')
  return { replicated: false, message: 'There is only one region, which has it already' }
})
