import * as v from 'valibot'
import { providerOf } from '~/backend/functions/core/ai/provider'
import { writeDown } from '~/backend/functions/meetings/notes/writeDown'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'

const body = v.object({
  /** A film or its sound. */
  videoBase64: v.pipe(v.string(), v.nonEmpty()),
  mimeType: v.optional(v.pipe(v.string(), v.regex(/^(audio|video)\/[\w.+-]{1,60}/)), 'video/mp4'),
})

/** A long film comes in several pieces. */
const asksOfPerson = limiter(30, 60_000)

/** What is said in a film, and when each word is. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  if (!asksOfPerson.take(call.userId)) throw new FunctionProblem(429, 'Too many requests. Wait a minute')
  const { videoBase64, mimeType } = await readBody(call.request, body)
  const provider = await providerOf(call)
  // Not 503, which pages take for something that passes.
  if (!provider) throw new FunctionProblem(501, 'AI is not available here yet')
  const content = new Uint8Array(Buffer.from(videoBase64, 'base64'))
  const files = {
    read: (_: string, start: number, end: number) => new Blob([content.subarray(start, end + 1)]).stream(),
  }
  const file = { version: '', metadata: { size: content.length, mimetype: mimeType } }
  const heard = await writeDown(file, files, provider).catch((error: unknown) => {
    if (error instanceof FunctionProblem) throw error
    console.warn('[glinto-transcribe-video]', error)
    throw new FunctionProblem(422, 'The speech in this video could not be transcribed')
  })
  const words = (heard?.words ?? []).flatMap(({ text, type, start, end }) =>
    (type ?? 'word') === 'word' && text.trim() && typeof start === 'number'
      ? [{ text: text.trim(), start, end: Math.max(start, end ?? start) }]
      : [],
  )
  return { transcript: heard?.text || words.map(({ text }) => text).join(' '), words }
})
