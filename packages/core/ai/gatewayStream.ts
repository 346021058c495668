import { iterateStream } from '~/packages/core/boot/streamIteration'
import type { ChatStyle } from './chatStyles'
import { AIGatewayError, AIRateLimitError, told, usedUpCode, usedUpForToday } from './gatewayErrors'

type StreamEvent = {
  type?: string
  error?: { message?: string; type?: string }
  delta?: { text?: string }
  choices?: { delta?: { content?: string | null } }[]
}

function eventOf(line: string): StreamEvent | undefined {
  const data = line.trim()
  if (!data.startsWith('data: ')) return undefined
  try {
    // "[DONE]" is no JSON and says nothing either.
    return JSON.parse(data.slice('data: '.length)) ?? undefined
  } catch {
    return undefined
  }
}

/** What was refused after the answer had begun. */
async function refusalOf({ message = 'Stream error', type = 'stream_error' }: NonNullable<StreamEvent['error']>) {
  const words = await told(message)
  return message === usedUpForToday ? new AIRateLimitError(words, usedUpCode) : new AIGatewayError(words, 0, type)
}

/** The piece of text in one line of a streamed answer, if it holds any. */
export async function parseGatewaySseLine(line: string, style: ChatStyle): Promise<string | undefined> {
  const event = eventOf(line)
  if (!event) return undefined
  if (style === 'anthropic' ? event.type === 'error' : event.error) throw await refusalOf(event.error ?? {})
  const piece = style === 'anthropic' ? event.delta?.text : event.choices?.[0]?.delta?.content
  return piece || undefined
}

/** The lines of a streamed answer, as they come. Whoever stops reading ends the request. */
export async function* readStreamLines(body: ReadableStream<Uint8Array>): AsyncGenerator<string> {
  const decoder = new TextDecoder()
  let rest = ''
  for await (const bytes of iterateStream(body)) {
    const lines = (rest + decoder.decode(bytes, { stream: true })).split('\n')
    rest = lines.pop() ?? ''
    yield* lines
  }
  yield rest + decoder.decode()
}

/** The text of a streamed answer, as it is written. Whoever stops reading ends the request. */
export async function* readGatewayStream(body: ReadableStream<Uint8Array>, style: ChatStyle): AsyncGenerator<string> {
  for await (const line of readStreamLines(body)) {
    const piece = await parseGatewaySseLine(line, style)
    if (piece) yield piece
  }
}
