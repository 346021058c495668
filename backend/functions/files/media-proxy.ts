/*
 * Passes a media file from another address through to a signed-in caller without keeping a copy.
 * The headers of the answer decide first whether it is refused; after that the body is streamed
 * and counted piece by piece.
 */
import { Readable } from 'node:stream'
import { fetchPublicFile } from '~/backend/functions/core/fetching/fetchPublicFile'
import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'

const limit = 2 * 1024 ** 3
const tooLarge = () => new FunctionProblem(413, 'The video is larger than 2 GB')
/** Some sites don't say what their files are. */
const types = /^(video|audio)\/|^application\/(octet-stream|ogg|mp4)$/

/** A film or a sound of a public site, in the pieces that a player asks for, for pages that may not read it there themselves. */
export default edgeFunction(async ({ request, userId }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const range = request.headers.get('range') ?? undefined
  const address = new URL(request.url).searchParams.get('url') ?? ''
  // A range with anything but digits, commas, spaces and hyphens is left out, and the whole file
  // is asked for.
  const file = await fetchPublicFile(address, undefined, range && /^bytes=[\d, -]+$/.test(range) ? { range } : {})
  const { 'content-type': type = '', 'content-length': length, 'content-range': part } = file.headers
  // For a part, `content-length` is only that of the part: `bytes 0-99/5000` gives 5000 here, not
  // 100.
  const whole = Number(part?.split('/')[1] ?? length ?? 0)
  if (!types.test(type) || whole > limit) {
    // The body will not be read, so the connection is given up.
    file.destroy()
    throw whole > limit ? tooLarge() : new FunctionProblem(415, 'This file is not a video or sound')
  }
  // Counts what really arrives, as the length may not be stated.
  async function* limited() {
    let size = 0
    for await (const piece of file) {
      size += piece.length
      if (size > limit) throw tooLarge()
      yield piece
    }
  }
  return new Response(Readable.toWeb(Readable.from(limited())) as ReadableStream, {
    status: file.statusCode === 206 ? 206 : 200,
    headers: {
      'content-type': type,
      ...(length && { 'content-length': length }),
      ...(part && { 'content-range': part }),
      'accept-ranges': 'bytes',
      'cache-control': 'private, max-age=3600',
      'content-security-policy': "default-src 'none'; sandbox",
      'x-content-type-options': 'nosniff',
    },
  })
})
