import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { registers } from './registers/registers'

const wish = v.object({
  country: v.pipe(v.string(), v.regex(/^[A-Z]{2}$/)),
  text: v.pipe(v.string(), v.trim(), v.minLength(2), v.maxLength(200)),
})
const searches = limiter(60, 60_000)

/** Looks a company up in the public register of its country, by name or number. */
export default edgeFunction(async ({ request, userId }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  if (!searches.take(userId)) throw new FunctionProblem(429, 'Too many searches. Wait a minute')
  const { country, text } = await readBody(request, wish)
  const register = registers[country]
  if (!register) throw new FunctionProblem(400, 'The register of this country cannot be searched')
  return { register: register.title, companies: await register.search(register.title, text) }
})
