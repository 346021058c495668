import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { textsForPerson } from '~/backend/server/notices/inReadersLanguage'
import { sendMessage } from '~/backend/server/outbox/sendMessage'

const wish = v.object({ userId: v.pipe(v.string(), v.uuid()) })

/** Lets somebody in again who has lost their phone or key: their password is enough, until they add another second factor. */
export default edgeFunction(async ({ request, userId: actor, asCaller, asService }) => {
  const { userId } = await readBody(request, wish)
  const [caller] = await asCaller((sql) =>
    sql.query<{ may: boolean; name: string }>(
      `select may_open_account($1) as may,
         coalesce((select display_name from profiles where user_id = auth.uid()), 'An administrator') as name`,
      [userId],
    ),
  )
  if (!actor || !caller?.may) throw new FunctionProblem(403, 'You may not change this person')
  return asService(async (sql) => {
    const removed = await sql.query('delete from auth.mfa_factors where user_id = $1 returning id', [userId])
    if (removed.length === 0) throw new FunctionProblem(404, 'There is no such authenticator')
    // Somebody who knows the password alone may wait at the question for the code.
    await sql.query('delete from auth.sessions where user_id = $1', [userId])
    await sql.query(
      `insert into acc_activity_log (action, resource, actor_user_id, target_user_id, details)
       select 'second_factor_removed', 'account', $1, $2, jsonb_build_object('email', email) from auth.users where id = $2`,
      [actor, userId],
    )
    const t = await textsForPerson(sql, userId)
    const [person] = await sql.query<{ email: string }>('select email from auth.users where id = $1', [userId])
    if (person) {
      await sendMessage(sql, {
        kind: 'mail',
        to: person.email,
        isOfPlatform: true,
        subject: t('notices:factorRemoved', 'Your second factor was removed'),
        text: t(
          'notices:factorRemovedText',
          '{{sender}} removed the second factor of your account, so that you can sign in with your password alone. If you did not ask for this, change your password now.',
          { sender: caller.name },
        ),
      })
    }
    return { removed: removed.length }
  })
})
