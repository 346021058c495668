import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { readBytes } from '~/backend/server/readText'
import { type FontFacts, readFont } from './fonts/readFont'

const [mostOfFile, mostOfAll] = [20, 200].map((size) => size * 1024 * 1024) as [number, number]

type Read = (FontFacts & { weight: number }) | { error: string }

async function factsOf(file: File): Promise<Read> {
  if (file.size > mostOfFile) return { error: 'The file is larger than 20 MB' }
  const facts = await readFont(Buffer.from(await file.arrayBuffer()))
  if (!facts) return { error: 'This is no font, or it is damaged' }
  const { weights } = facts
  return { ...facts, weight: weights.includes(400) ? 400 : weights[0]! }
}

/** Reads what fonts say of themselves, in the order of the files. */
export default edgeFunction(async ({ request, userId }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const body = await readBytes(request, mostOfAll)
  if (!body) throw new FunctionProblem(413, 'Too many files at once')
  const headers = { 'content-type': request.headers.get('content-type') ?? '' }
  const form = await new Response(new Uint8Array(body), { headers }).formData().catch(() => undefined)
  const files = form?.getAll('files').filter((one) => one instanceof File) ?? []
  if (files.length === 0) throw new FunctionProblem(400, 'There is no file in the request')
  const read: Read[] = []
  // oxlint-disable-next-line no-await-in-loop -- unpacked one after the other they need little memory
  for (const file of files) read.push(await factsOf(file))
  return { files: read }
})
