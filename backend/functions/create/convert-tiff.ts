import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { pictureAside, pictureFormatOf } from '~/backend/server/pictures/pictureAside'
import { readBytes } from '~/backend/server/readText'

const limit = 50 * 1024 * 1024
/** What a form adds around its file. */
const envelope = 64 * 1024

/** Makes a PNG of the first picture in a TIFF file that the page could not read itself, and a JPEG of a photo that is HEIC. */
export default edgeFunction(async ({ request, userId }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const body = await readBytes(request, limit + envelope)
  const headers = { 'content-type': request.headers.get('content-type') ?? '' }
  const form = body && (await new Response(new Uint8Array(body), { headers }).formData().catch(() => undefined))
  const sent = form?.get('file')
  if (!body || (sent instanceof Blob && sent.size > limit)) {
    throw new FunctionProblem(413, 'The file is larger than 50 MB')
  }
  if (!(sent instanceof Blob)) throw new FunctionProblem(400, 'There is no file in the request')
  const file = new Uint8Array(await sent.arrayBuffer())
  const format = pictureFormatOf(file)
  if (format !== 'Tiff' && format !== 'Heic') return { success: false, error: 'This is neither a TIFF nor a HEIC file' }
  const isPhoto = format === 'Heic'
  const made = await pictureAside({ file, format, isPhoto })
  if ('problem' in made) return { success: false, error: made.problem }
  const { bytes, width, height } = made
  const type = isPhoto ? 'image/jpeg' : 'image/png'
  return { success: true, base64: Buffer.from(bytes).toString('base64'), type, width, height }
})
