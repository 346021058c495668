import { promisify } from 'node:util'
import { gzip, gzipSync } from 'node:zlib'
import type { Asking } from './backend'

const wordy = /^(application\/json|image\/svg)/
/** Below this a packet holds the answer anyway. */
const shortest = 1400
/** Up to here the way to another thread and back takes longer than the packing. */
const shortForThread = 100_000
const packAside = promisify(gzip)
/** More effort takes twice the time for a twentieth of the length. */
const effort = { level: 2 }
const pack = (bytes: Uint8Array<ArrayBuffer>) =>
  bytes.byteLength <= shortForThread ? gzipSync(bytes, effort) : packAside(bytes, effort)

type Body = string | Uint8Array<ArrayBuffer>
const bodies = new WeakMap<Response, Body>()

/** An answer of which the body stays known: to read it back takes longer than to pack it. */
export function answerWith(body: Body, init: ResponseInit): Response {
  const answer = new Response(body, init)
  bodies.set(answer, body)
  return answer
}

/** The bytes that an answer keeps here until its reader has taken it, where they are known. */
export const lengthOf = (answer: Response): number => bodies.get(answer)?.length ?? 0

/** The body, which can be read once. */
export const bodyOf = async (answer: Response): Promise<Body | null> =>
  bodies.get(answer) ?? (answer.body && new Uint8Array(await answer.arrayBuffer()))

/** Rows and drawings reach a slow phone in a quarter of their length. Gives back other answers as they are. */
export async function packAnswer(
  { headers: asked, method }: Omit<Asking, 'body'>,
  answer: Response,
): Promise<Response> {
  const { headers, status } = answer
  const isWhole = !headers.get('content-range')?.startsWith('bytes') && !headers.has('content-encoding')
  const isPackable = method !== 'HEAD' && isWhole && wordy.test(headers.get('content-type') ?? '')
  if (!isPackable || !asked.get('accept-encoding')?.includes('gzip')) return answer
  const body = await bodyOf(answer)
  if (body === null) return answer
  const bytes = typeof body === 'string' ? Buffer.from(body) : body
  if (bytes.byteLength < shortest) return bodies.has(answer) ? answer : answerWith(body, { status, headers })
  headers.set('content-encoding', 'gzip')
  headers.append('vary', 'accept-encoding')
  headers.delete('content-length')
  return answerWith(await pack(bytes), { status, headers })
}
