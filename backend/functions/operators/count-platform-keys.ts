import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { requirePlatformView } from './health/requirePlatformView'
import { readRegistry } from './keys/registry'

/** How many of the platform's keys are set, here or at the start, and since when the oldest of them stands. */
export default edgeFunction(async (call) => {
  await requirePlatformView(call)
  const keys = await readRegistry(call)
  const set = keys.filter(({ has_value, has_env }) => has_value || has_env)
  const [oldest = null] = set.flatMap(({ has_value, changed_at }) => (has_value && changed_at) || []).toSorted()
  return { set: set.length, all: keys.length, oldest }
})
