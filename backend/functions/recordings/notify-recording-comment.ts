import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { tellOfComment } from './films/tellOfComment'

const body = v.object({ comment_id: v.pipe(v.string(), v.uuid()) })

/** Tells the owner of a film and the colleagues who are named of a comment, once. Only its writer can ask for that. */
export default edgeFunction(async (call) => {
  const { comment_id } = await readBody(call.request, body)
  if (!call.userId) throw new FunctionProblem(401, 'Sign in first')
  const own = 'select id from social_recording_comments where id = $1 and user_id = $2'
  const [comment] = await call.asCaller((sql) => sql.query(own, [comment_id, call.userId]))
  if (!comment) throw new FunctionProblem(404, 'This comment no longer exists')
  return { told: await call.asService((sql) => tellOfComment(sql, comment_id)) }
})
