import * as v from 'valibot'
import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { requireOperator } from './rollout/requireOperator'
import { checkKeys, readRegistry, summaryOf } from './keys/registry'

const wish = v.object({ action: v.optional(v.literal('registry')) })

/** The platform's keys, without their values: how each is set, and with no action how each does when it is tried. */
export default edgeFunction(async (call) => {
  await requireOperator(call, 'credentials.edit')
  const text = await call.request.text()
  const { output } = v.safeParse(v.pipe(v.string(), v.parseJson(), wish), text || '{}')
  const isLook = typeof output === 'object' && output !== null && 'action' in output && output.action === 'registry'
  if (!isLook) await checkKeys(call)
  const rows = await readRegistry(call)
  return { rows, summary: summaryOf(rows) }
})
