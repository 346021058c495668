import * as v from 'valibot'
import { fetchPublicFile } from '~/backend/functions/core/fetching/fetchPublicFile'
import { openPublic } from '~/backend/functions/core/fetching/openPublic'
import { readStart } from '~/backend/functions/core/fetching/readStart'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { isOtherHost } from '~/backend/server/sites/siteHost'
import { factsOfHead } from './preview/factsOfHead'

const body = v.object({ url: v.pipe(v.string(), v.maxLength(2000), v.regex(/^https?:\/\//i)) })
const mostBytes = 1_000_000
const mostTime = 5000

/** Websites and their pictures may stand at our own address, of which all else is closed to previews. */
async function openPage(address: string, home: string) {
  const url = new URL(address)
  const isOwn = !isOtherHost(url, home) && /^\/(sites|storage\/v1\/object\/public)\//.test(url.pathname)
  if (!isOwn) return fetchPublicFile(address)
  const answer = await openPublic(new URL(url.pathname + url.search, home), { headers: {} }, () => true)
  if (answer.statusCode === 200) return answer
  // Where it leads on may be within this machine's network.
  answer.destroy()
  throw new FunctionProblem(502, 'The other site cannot be reached')
}

/** The first megabyte of an address, as far as it arrives in time. */
async function fetchStart(address: string, home: string, ends: number) {
  const late = new FunctionProblem(504, 'The other site takes too long')
  let timer: NodeJS.Timeout | undefined
  const opening = openPage(address, home)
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
  const page = await fetchStart(url, call.backend.address, ends).catch(() => undefined)
  if (!page?.type.includes('html')) return { url }
  const { image, ...facts } = factsOfHead(page.bytes.toString('utf8'), url)
  const picture = image ? await fetchStart(image, call.backend.address, ends).catch(() => undefined) : undefined
  const isPicture = picture?.isWhole && /^image\/(png|jpeg|webp|gif)$/.test(picture.type)
  return {
    url,
    ...facts,
    ...(isPicture && { image: `data:${picture.type};base64,${picture.bytes.toString('base64')}` }),
  }
})
