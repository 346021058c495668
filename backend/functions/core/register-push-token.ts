import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const word = v.pipe(v.string(), v.maxLength(200))
const token = v.pipe(v.string(), v.minLength(1), v.maxLength(4096))
const device = v.object({
  app_id: v.pipe(word, v.minLength(1)),
  platform: v.picklist(['android', 'ios']),
  token,
  device_id: v.nullish(word),
  app_version: v.nullish(word),
  os_version: v.nullish(word),
})
const left = v.object({ token, is_leaving: v.literal(true) })

/**
 * Has a phone show the news of whoever calls: it tells one person at a time, the one who signed in there last. A person who
 * leaves takes it away; whoever knows its token may, as the sign-in may have ended before.
 */
export default edgeFunction(async ({ request, userId, caller: { claims }, asCaller, asService }) => {
  const given = await readBody(request, v.union([left, device]))
  if ('is_leaving' in given) {
    await asService((sql) => sql.query('delete from push_subscriptions where token = $1', [given.token]))
    return { isRegistered: false }
  }
  const [caller] = await asCaller((sql) => sql.query<{ whole: boolean }>('select is_session_whole() as whole'))
  if (!userId || !caller?.whole) throw new FunctionProblem(401, 'Sign in first')
  const { app_id, platform, device_id = null, app_version = null, os_version = null } = given
  await asService(async (sql) => {
    // A phone gets a new token from time to time.
    await sql.query('delete from push_subscriptions where app_id = $1 and device_id = $2 and token <> $3', [
      app_id,
      device_id,
      given.token,
    ])
    await sql.query(
      `insert into push_subscriptions (user_id, platform, token, app_id, device_id, app_version, os_version, session_id)
       values ($1, $2, $3, $4, $5, $6, $7, $8)
       on conflict (token) do update set user_id = excluded.user_id, platform = excluded.platform, app_id = excluded.app_id,
         device_id = excluded.device_id, app_version = excluded.app_version, os_version = excluded.os_version, session_id = excluded.session_id`,
      [userId, platform, given.token, app_id, device_id, app_version, os_version, claims.session_id],
    )
  })
  return { isRegistered: true }
})
