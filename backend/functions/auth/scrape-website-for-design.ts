import * as v from 'valibot'
import { fetchPublicText, type PublicText } from '~/backend/functions/core/fetching/fetchPublicText'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { megabyte } from '~/packages/core/files/megabyte'
import { lookOfSite, sheetsOf } from './onboarding/siteLook'

const wish = v.object({ url: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(2000)) })

const [mostOfPage, mostOfSheet, mostSheets, longest] = [5 * megabyte, megabyte, 3, 10_000]
const sitesOfPerson = limiter(30, 60 * 60_000)

/** A text of another site, if it comes in time. */
function inTime(asked: Promise<PublicText>, ends: number): Promise<PublicText> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise<never>((_, reject) => {
    const fail = () => reject(new FunctionProblem(504, 'The other site takes too long'))
    timer = setTimeout(fail, Math.max(0, ends - Date.now()))
  })
  return Promise.race([asked, late]).finally(() => clearTimeout(timer))
}

/** Reads how a public website looks and speaks. Nothing of it is kept. */
export default edgeFunction(async ({ request, userId }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const { url } = await readBody(request, wish)
  if (!sitesOfPerson.take(userId)) throw new FunctionProblem(429, 'Too many websites. Try again in an hour')
  const ends = Date.now() + longest
  const page = await inTime(fetchPublicText(/^https?:\/\//i.test(url) ? url : `https://${url}`, mostOfPage), ends)
  if (!/html/.test(page.type)) throw new FunctionProblem(415, 'There is no web page at this address')
  const sheets = await Promise.all(
    sheetsOf(page.text, page.url)
      .slice(0, mostSheets)
      .map((address) =>
        inTime(fetchPublicText(address, mostOfSheet), ends).then(
          ({ text }) => text,
          () => '',
        ),
      ),
  )
  return { success: true, context: lookOfSite(page.text, sheets.join('\n'), page.url), error: null }
})
