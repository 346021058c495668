import { promisify } from 'node:util'
import { gzip, gzipSync } from 'node:zlib'

const wordy = /^(application\/json|image\/svg)/
/** Below this a packet holds the answer anyway. */
const shortest = 1400
/** Up to here the way to another thread and back takes longer than the packing. */
const shortForThread = 100_000
const packAside = promisify(gzip)
/** More effort takes twice the time for a twentieth of the length. */
const effort = { level: 2 }
const pack = (bytes: Uint8Array | ArrayBuffer) =>
  bytes.byteLength <= shortForThread ? gzipSync(bytes, effort) : packAside(bytes, effort)

const texts = new WeakMap<Response, string>()

/** An answer of which the text stays known: to read it back takes longer than to pack it. */
export function answerText(text: string, init: ResponseInit): Response {
  const answer = new Response(text, init)
  texts.set(answer, text)
  return answer
}

/** Rows and drawings reach a slow phone in a quarter of their length. Gives back other answers as they are. */
export async function packAnswer({ headers: asked, method }: Request, answer: Response): Promise<Response> {
  const { headers, status } = answer
  const text = texts.get(answer)
  const isWhole = !headers.get('content-range')?.startsWith('bytes') && !headers.has('content-encoding')
  const isPackable =
    method !== 'HEAD' && (text ?? answer.body) && isWhole && wordy.test(headers.get('content-type') ?? '')
  if (!isPackable || !asked.get('accept-encoding')?.includes('gzip')) return answer
  const bytes = text === undefined ? await answer.arrayBuffer() : Buffer.from(text)
  const isShort = bytes.byteLength < shortest
  if (!isShort) {
    headers.set('content-encoding', 'gzip')
    headers.append('vary', 'accept-encoding')
    headers.delete('content-length')
  }
  return new Response(isShort ? bytes : await pack(bytes), { status, headers })
}
