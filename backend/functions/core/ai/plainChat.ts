import { chatStyleOf, wordsOf } from '~/packages/core/ai/chatStyles'
import { noProviderNotice } from '~/packages/core/ai/plainAnswer'

/** Of either style: pictures are written differently in each. */
type AskedMessage = { role: string; content: Parameters<typeof wordsOf>[0] }
type ChatRequest = { model?: string; messages: AskedMessage[]; stream?: boolean }

const notice = `${noProviderNotice}, so this plain answer only repeats what you asked for.`

/** What stands in for an answer: the notice and the beginning of the request, always the same for the same request. */
export function plainAnswer(messages: AskedMessage[]): string {
  const asked = wordsOf(messages.findLast(({ role }) => role === 'user')?.content ?? '').trim()
  const [beginning = ''] = /^(?:[^.!?\n]+[.!?\n]*\s*){1,2}/.exec(asked) ?? []
  const text = beginning.trim().slice(0, 300)
  return text ? `${notice}\n\n${text}` : notice
}

/** A text as an answer in the style of the model, whole or written word by word. Its id marks one that only stands in. */
export function writeChatAnswer(
  { model = 'default', stream }: Omit<ChatRequest, 'messages'>,
  text: string,
  mark: 'plain' | 'found' = 'plain',
): Response {
  const isApart = chatStyleOf(model) === 'anthropic'
  const head = { id: `${mark}-${crypto.randomUUID()}`, model }
  if (!stream) {
    return Response.json(
      isApart
        ? { ...head, content: [{ type: 'text', text }], stop_reason: 'end_turn', usage: {} }
        : { ...head, choices: [{ message: { role: 'assistant', content: text }, finish_reason: 'stop' }] },
    )
  }
  const event = (content: string) =>
    isApart
      ? { type: 'content_block_delta', index: 0, delta: { type: 'text_delta', text: content } }
      : { ...head, choices: [{ index: 0, delta: { content } }] }
  return streamEvents(words(text), event)
}

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** A text as if somebody wrote it. */
export async function* words(text: string) {
  for (const word of text.split(/(?<=\S)(?=\s)/)) {
    yield word
    await pause(12)
  }
}

/** Sends pieces of an answer as they come. A reader who leaves ends their source too. */
export function streamEvents<Piece>(pieces: AsyncGenerator<Piece>, event: (piece: Piece) => object): Response {
  const encoder = new TextEncoder()
  const line = (data: string) => encoder.encode(`data: ${data}\n\n`)
  const body = new ReadableStream<Uint8Array>({
    async pull(controller) {
      try {
        const { done, value } = await pieces.next()
        if (!done) return controller.enqueue(line(JSON.stringify(event(value))))
        controller.enqueue(line('[DONE]'))
      } catch (error) {
        const message = error instanceof Error ? error.message : 'The answer broke off'
        controller.enqueue(line(JSON.stringify({ type: 'error', error: { message, type: 'stream_error' } })))
      }
      controller.close()
    },
    async cancel() {
      await pieces.return(undefined)
    },
  })
  return new Response(body, { headers: { 'content-type': 'text/event-stream', 'cache-control': 'no-store' } })
}
