import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { mailable } from '~/backend/server/mail/mailable'

const text = (length: number) => v.pipe(v.string(), v.trim(), v.maxLength(length))
const body = v.object({
  email: v.pipe(v.string(), v.trim(), mailable(), v.maxLength(320)),
  name: v.pipe(text(200), v.nonEmpty()),
  company: v.optional(text(200), ''),
  source: v.optional(text(50)),
})

const signUps = sharedLimiter('sign-ups for reports', 10, 60 * 60_000)

/** Keeps who wanted the report on savings, for the people who run the platform. */
export default edgeFunction(async (call) => {
  const { email, name, company, source } = await readBody(call.request, body)
  if (!(await signUps.take(call.backend.database, call.userId ?? call.from))) {
    throw new FunctionProblem(429, 'You have sent many requests. Try again later')
  }
  await call.asService((sql) =>
    sql.query('insert into roi_signups (name, email, company, source) values ($1, $2, $3, $4)', [
      name,
      email,
      company || null,
      source ?? null,
    ]),
  )
  return { submitted: true }
})
