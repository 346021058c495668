import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { requireKeyRight } from './keys/requireKeyRight'

/** All servers read the keys from one database: there is no other region to copy them to. */
export default edgeFunction(async (call) => {
  await requireKeyRight(call)
  return { replicated: false, message: 'There is only one region, which has it already' }
})
