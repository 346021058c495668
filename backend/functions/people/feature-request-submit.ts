import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { mailable } from '~/backend/server/mail/mailable'

const text = (length: number) => v.pipe(v.string(), v.trim(), v.maxLength(length))
const body = v.object({
  title: v.pipe(text(200), v.nonEmpty()),
  description: v.optional(text(5000), ''),
  email: v.pipe(v.string(), v.trim(), mailable(), v.maxLength(320)),
  area: v.optional(text(50)),
  source: v.optional(text(50)),
  /** Hidden on the page: only programs that fill in every field write into it. */
  website: v.optional(text(2000), ''),
})

const wishes = sharedLimiter('feature requests', 10, 60 * 60_000)

/** Keeps what somebody wishes for, for the people who run the platform. */
export default edgeFunction(async (call) => {
  const { title, description, email, area, source, website } = await readBody(call.request, body)
  if (website) return { submitted: true }
  if (!(await wishes.take(call.backend.database, call.userId ?? call.from))) {
    throw new FunctionProblem(429, 'You have sent many requests. Try again later')
  }
  await call.asService((sql) =>
    sql.query('insert into feature_requests (title, description, email, area, source) values ($1, $2, $3, $4, $5)', [
      title,
      description || null,
      email,
      area ?? null,
      source ?? null,
    ]),
  )
  return { submitted: true }
})
