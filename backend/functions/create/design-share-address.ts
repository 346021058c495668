import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { keepShareToken } from './sharedDesigns/shareToken'

const id = v.pipe(v.string(), v.uuid())
const body = v.object({ share_link_id: id, password: v.optional(v.pipe(v.string(), v.maxLength(72))) })

/** The secret of a link, for whoever may change the link. A password that is sent along is the link's from now on. */
export default edgeFunction(async ({ request, userId, asCaller, asService, backend }) => {
  if (!userId) throw new FunctionProblem(401, 'Nobody is signed in')
  const { share_link_id, password } = await readBody(request, body)
  const changes = password === undefined ? 'id = id' : 'has_password = $2'
  const values = password === undefined ? [share_link_id] : [share_link_id, password !== '']
  const changed = await asCaller((sql) =>
    sql.query(`update design_share_links set ${changes} where id = $1 returning id`, values),
  )
  if (changed.length === 0) throw new FunctionProblem(403, 'You may not share this design')
  return { token: await asService((sql) => keepShareToken(sql, share_link_id, backend.secrets, password)) }
})
