import { promisify } from 'node:util'
import { gzip, gzipSync } from 'node:zlib'

const wordy = /^(application\/json|image\/svg)/
/** Below this a packet holds the answer anyway. */
const shortest = 1400
/** Up to here the way to another thread and back takes longer than the packing. */
const shortForThread = 100_000
const packAside = promisify(gzip)
const pack = (bytes: ArrayBuffer) =>
  bytes.byteLength <= shortForThread ? gzipSync(bytes, { level: 4 }) : packAside(bytes, { level: 4 })

/** Rows and drawings reach a slow phone in a quarter of their length. Gives back other answers as they are. */
export async function packAnswer({ headers: asked, method }: Request, answer: Response): Promise<Response> {
  const { headers, status, statusText } = answer
  const isWhole = !headers.get('content-range')?.startsWith('bytes') && !headers.has('content-encoding')
  const isPackable = method !== 'HEAD' && answer.body && isWhole && wordy.test(headers.get('content-type') ?? '')
  if (!isPackable || !asked.get('accept-encoding')?.includes('gzip')) return answer
  const bytes = await answer.arrayBuffer()
  const isShort = bytes.byteLength < shortest
  if (!isShort) {
    headers.set('content-encoding', 'gzip')
    headers.append('vary', 'accept-encoding')
    headers.delete('content-length')
  }
  return new Response(isShort ? bytes : await pack(bytes), { status, statusText, headers })
}
