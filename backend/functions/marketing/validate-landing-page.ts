import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { findLandingPage, type LandingPage } from './ads/programs/findLandingPage'

const body = v.object({ url: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(2000)) })

const pagesOfPerson = limiter(60, 60_000)
/** Nobody waits longer for a page, and neither do those who see the ad. */
const longest = 15_000

const tooLong = () =>
  new Promise<LandingPage>((resolve) => {
    setTimeout(() => resolve({ reachable: false, error: 'The page takes too long to answer' }), longest).unref()
  })

/** Whether people find a page behind the link of an ad or a mail, and which one. */
export default edgeFunction(async ({ userId, request }): Promise<LandingPage> => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { url } = await readBody(request, body)
  if (!pagesOfPerson.take(userId)) throw new FunctionProblem(429, 'Too many pages. Wait a minute')
  try {
    return await Promise.race([findLandingPage(url), tooLong()])
  } catch (error) {
    if (error instanceof FunctionProblem) return { reachable: false, error: error.message }
    // All else may be a trouble of this server's own line.
    const is_missing = error instanceof Error && 'code' in error && error.code === 'ENOTFOUND'
    return { reachable: false, is_missing, error: 'Nobody answers at this address' }
  }
})
