import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { functionState } from './regions/functionState'
import { isRegion } from './regions/regions'
import { requireOperator } from './rollout/requireOperator'
import { beginRun } from './rollout/runs/run'

/** Asks all regions which functions they have. To another region it says which there are here. */
export default edgeFunction(async (call) => {
  if (isRegion(call.request)) return { functions: await functionState(call.backend.database) }
  return beginRun(call, { kind: 'regions' }, await requireOperator(call, 'functions.edit'))
})
