import { readStreamLines } from '~/packages/core/ai/gatewayStream'
import { readJson } from '~/packages/db/textStore'

export type RagStreamHandlers = {
  /** A piece of the answer. */
  onChunk: (text: string) => void
  onDone: () => void
  onError: (error: Error) => void
}

type Said = string | number | boolean | null
type Payload = { text?: Said; content?: Said; answer?: Said; error?: { message?: string } }

/** What a payload says: the text that it names, or itself where it names none. */
function textOf(payload: string): string {
  const said = readJson<Payload>(payload)
  if (typeof said !== 'object' || Array.isArray(said)) return payload
  // An answer that broke off is no text.
  if (said.error?.message) throw new Error(said.error.message)
  const text = said.text ?? said.content ?? said.answer
  if (text === undefined || text === null) return payload
  return text ? String(text) : ''
}

/** Hands on an answer piece by piece, whether it comes as events or as plain lines. */
export async function readRagStream(body: ReadableStream<Uint8Array>, handlers: RagStreamHandlers): Promise<void> {
  const { onChunk, onDone, onError } = handlers
  try {
    for await (const line of readStreamLines(body)) {
      const said = line.trim()
      if (!said) continue
      const payload = said.startsWith('data: ') ? said.slice('data: '.length) : undefined
      if (payload === '[DONE]') break
      const text = payload === undefined ? said : textOf(payload)
      if (text) onChunk(text)
    }
  } catch (error) {
    return onError(error instanceof Error ? error : new Error(String(error)))
  }
  onDone()
}
