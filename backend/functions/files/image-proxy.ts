import { Readable } from 'node:stream'
import { fetchPublicFile } from '~/backend/functions/core/fetching/fetchPublicFile'
import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'

const limit = 50 * 1024 * 1024
const tooLarge = () => new FunctionProblem(413, 'The image is larger than 50 MB')

/** A picture of a public site, for pages that may not read it there themselves. */
export default edgeFunction(async ({ request, userId }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const file = await fetchPublicFile(new URL(request.url).searchParams.get('url') ?? '')
  const type = file.headers['content-type']?.split(';')[0]?.trim() ?? ''
  if (!type.startsWith('image/') || Number(file.headers['content-length'] ?? 0) > limit) {
    file.destroy()
    throw type.startsWith('image/') ? tooLarge() : new FunctionProblem(415, 'This file is not an image')
  }
  async function* limited() {
    let size = 0
    for await (const piece of file) {
      size += piece.length
      if (size > limit) throw tooLarge()
      yield piece
    }
  }
  return new Response(Readable.toWeb(Readable.from(limited())) as ReadableStream, {
    headers: {
      'content-type': type,
      'cache-control': 'private, max-age=3600',
      // A drawing may hold script, which must not run under our name.
      'content-security-policy': "default-src 'none'; style-src 'unsafe-inline'; sandbox",
      'x-content-type-options': 'nosniff',
    },
  })
})
