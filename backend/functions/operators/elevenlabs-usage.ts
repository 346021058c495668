import { readVoiceUsage } from '~/backend/functions/phones/agents/voiceService'
import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { requirePlatformView } from './health/requirePlatformView'

/** How much of its month the account at the voice service has used. */
export default edgeFunction(async (call) => {
  await requirePlatformView(call)
  const usage = await readVoiceUsage()
  return { isConnected: usage !== undefined, ...usage }
})
