import * as v from 'valibot'
import { fetchPublicFile } from '~/backend/functions/core/fetching/fetchPublicFile'
import { readStart } from '~/backend/functions/core/fetching/readStart'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { factsOfHead } from './preview/factsOfHead'

const body = v.object({ url: v.pipe(v.string(), v.maxLength(2000), v.regex(/^https?:\/\//i)) })
const mostBytes = 1_000_000
const mostTime = 5000

/** The first megabyte of an address, as far as it arrives in time. */
async function fetchStart(address: string, ends: number) {
  const late = new FunctionProblem(504, 'The other site takes too long')
  let timer: NodeJS.Timeout | undefined
  const opening = fetchPublicFile(address)
  // What arrives after the time is closed again.
  const isLate = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      opening.then(
        (answer) => answer.destroy(),
        () => undefined,
      )
      reject(late)
    }, ends - Date.now())
  })
  try {
    return await Promise.race([opening.then((answer) => readStart(answer, mostBytes)), isLate])
  } finally {
    clearTimeout(timer)
  }
}

/** What a public page says of itself. Its picture comes along, so that no reader is seen by the other site. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const { url } = await readBody(call.request, body)
  const ends = Date.now() + mostTime
  // A page that cannot be reached says nothing, which is no failure of the chat.
  const page = await fetchStart(url, ends).catch(() => undefined)
  if (!page?.type.includes('html')) return { url }
  const { image, ...facts } = factsOfHead(page.bytes.toString('utf8'), url)
  const picture = image ? await fetchStart(image, ends).catch(() => undefined) : undefined
  const isPicture = picture?.isWhole && /^image\/(png|jpeg|webp|gif)$/.test(picture.type)
  return {
    url,
    ...facts,
    ...(isPicture && { image: `data:${picture.type};base64,${picture.bytes.toString('base64')}` }),
  }
})
