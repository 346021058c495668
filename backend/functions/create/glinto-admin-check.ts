import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'

type Rights = { isAdmin: boolean; isSuperAdmin: boolean; email: string | null }

/** Whether the caller keeps the coach of short posts in order for the whole platform. */
export default edgeFunction(async ({ userId, asCaller }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const [rights] = await asCaller((sql) =>
    sql.query<Rights>(
      `select operator_may('short_videos.view') as "isAdmin", operator_may('purge') as "isSuperAdmin", email
       from profiles where user_id = $1`,
      [userId],
    ),
  )
  return rights ?? { isAdmin: false, isSuperAdmin: false, email: null }
})
