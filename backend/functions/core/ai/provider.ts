import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { defaultModel } from '~/packages/core/ai/chatStyles'

export type Provider = { address: string; key: string; model: string }

/** The AI service that this copy of the platform has an account with, if any. */
export function configuredProvider(env: Record<string, string | undefined> = process.env): Provider | undefined {
  const address = env.AI_GATEWAY_URL?.replace(/\/$/, '')
  return address ? { address, key: env.AI_GATEWAY_KEY ?? '', model: env.AI_GATEWAY_MODEL ?? '' } : undefined
}

type Ask = { body?: { model?: string; [field: string]: unknown }; signal?: AbortSignal }

/** Passes a request on and answers what comes back, piece by piece. A failure keeps its status and its words. */
export async function askProvider({ address, key, model }: Provider, path: string, ask: Ask): Promise<Response> {
  const asked = ask.body?.model ?? defaultModel
  const body = ask.body && { ...ask.body, model: asked === defaultModel ? model || undefined : asked }
  const answer = await fetch(address + path, {
    method: body ? 'POST' : 'GET',
    headers: {
      'content-type': 'application/json',
      authorization: `Bearer ${key}`,
      'x-api-key': key,
      'anthropic-version': '2023-06-01',
    },
    body: body && JSON.stringify(body),
    signal: ask.signal,
  }).catch(() => {
    throw new FunctionProblem(502, 'The AI provider cannot be reached')
  })
  if (answer.status === 401 || answer.status === 403) {
    // It is the platform that the provider does not know, not the person.
    throw new FunctionProblem(502, 'The AI provider does not accept the key of this platform')
  }
  const type = answer.headers.get('content-type') ?? 'application/json'
  return new Response(answer.body, { status: answer.status, headers: { 'content-type': type } })
}
