import type { AskHead, AskMessage } from '~/packages/core/ai/askMessages'
import { ensureGatewayOk } from '~/packages/core/ai/gatewayErrors'
import { parseGatewaySseLine, readStreamLines } from '~/packages/core/ai/gatewayStream'
import { omnarFetch } from '~/packages/db/omnarFetch'

type Ask = {
  workspace_id: string
  session_id: string
  name: string
  question: Pick<AskMessage, 'id' | 'timestamp' | 'content'>
  answer: Pick<AskMessage, 'id' | 'timestamp'>
  removed: string[]
}

function headOf(line: string): AskHead | undefined {
  if (!line.startsWith('data: {"head":')) return undefined
  const { head }: { head: AskHead } = JSON.parse(line.slice('data: '.length))
  return head
}

/** The answer to a question: first its sources, then its words as they are written. */
export async function* askKnowledge(body: Ask, signal: AbortSignal): AsyncGenerator<AskHead | string> {
  const answer = await omnarFetch('knowledge-ask', { body, signal, tenantId: body.workspace_id })
  await ensureGatewayOk(answer, 'The answer could not be written')
  if (!answer.body) return
  for await (const line of readStreamLines(answer.body)) {
    const piece = headOf(line) ?? (await parseGatewaySseLine(line, 'completions'))
    if (piece) yield piece
  }
}

/** Ends an answer, which otherwise is written to its end when the page has gone. */
export const stopAnswer = (answerId: string): Promise<Response> =>
  omnarFetch('knowledge-ask', { body: { stop: answerId } })
