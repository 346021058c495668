import { hasVoiceService } from '~/backend/functions/phones/agents/voiceService'
import { longestAnswer, longestPrompt, modelFor, namedModels } from '~/backend/functions/core/ai/models'
import { hasProvider, tokensInDay } from '~/backend/functions/core/ai/provider'
import { aiAddress } from '~/backend/server/platformKeys/aiAddress'
import { defaultModel, usualModels } from '~/packages/core/ai/chatStyles'
import { type GatewayCall, requestsPerMinute, requireOperator } from './asker'
import { recordingMegabytes } from './ask'

/** What a model is for, by the words that all providers have in the names of theirs. */
const kinds: [kind: string, name: RegExp][] = [
  ['embeddings', /embed/i],
  ['transcription', /whisper|transcri|\bstt\b|scribe/i],
  ['speech', /\btts\b|speech|voice/i],
  ['image', /image/i],
  ['video', /video|seedance/i],
]
const kindOf = (model: string): string => kinds.find(([, name]) => name.test(model))?.[0] ?? 'chat'

/** What the settings of this copy say of the gateway: models, limits, and which model took whose place. */
export function readSettings(call: GatewayCall) {
  requireOperator(call)
  const own = process.env.AI_GATEWAY_MODEL ?? ''
  const named = [...new Set([own, ...namedModels()].filter(Boolean))]
  return {
    isConnected: hasProvider(),
    hasVoices: hasVoiceService(),
    model: own,
    models: named.map((id) => ({ id, kind: kindOf(id) })),
    limits: {
      tokensPerDay: tokensInDay(),
      requestsPerMinute,
      longestPrompt,
      longestAnswer,
      recordingMegabytes,
    },
    replaced: Object.entries(usualModels).map(([purpose, model]) => {
      const action = purpose === 'image' || purpose === 'video' ? purpose : 'chat'
      const answering = modelFor(action, model)
      return { purpose, model, by: answering === defaultModel ? own : (answering ?? model) }
    }),
  }
}

const longestProbe = 10_000

/** Whether the provider answers at this moment, and how fast. */
export async function probe(call: GatewayCall) {
  requireOperator(call)
  const { AI_GATEWAY_KEY: key = '' } = process.env
  const address = aiAddress(process.env.AI_GATEWAY_URL)
  if (!address) return { provider: 'unknown' as const }
  const [history] = await call.backend.database.query<{ since: string | null }>(
    `select (coalesce(max(day) filter (where failures > 0), min(day) - 1) + 1)::text as since from internal.ai_sums where day > current_date - 90`,
  )
  const start = performance.now()
  const answer = await fetch(`${address}/v1/models`, {
    headers: { authorization: `Bearer ${key}`, 'x-api-key': key },
    signal: AbortSignal.timeout(longestProbe),
  }).catch(() => undefined)
  await answer?.body?.cancel()
  // Whoever has no such list still answers that it is not there.
  const isFine = answer && answer.status < 500 && answer.status !== 401 && answer.status !== 403
  return {
    provider: isFine ? ('ok' as const) : ('error' as const),
    status: answer?.status ?? null,
    /** The day from which on no request failed; null where some did today, or nobody has asked. */
    since: history?.since && Date.parse(history.since) <= Date.now() ? history.since : null,
    milliseconds: Math.round(performance.now() - start),
  }
}
