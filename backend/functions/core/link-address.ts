import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { linkSecret } from '~/backend/server/links/linkSecret'

const body = v.object({
  kind: v.string(),
  id: v.pipe(v.string(), v.uuid()),
  password: v.optional(v.pipe(v.string(), v.maxLength(72))),
})

/** The secret of a link for people outside, for whoever may hand it on. A password that is sent along is the link's from now on. */
export default edgeFunction(async ({ request, userId, asCaller, asService, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const link = await readBody(request, body)
  const [may] = await asCaller((sql) =>
    sql.query<{ copy: boolean }>('select may_copy_link($1, $2, $3) as copy', [
      link.kind,
      link.id,
      link.password !== undefined,
    ]),
  )
  if (!may?.copy) throw new FunctionProblem(403, 'You may not pass this link on')
  return { secret: await asService((sql) => linkSecret(sql, backend.secrets, link)) }
})
