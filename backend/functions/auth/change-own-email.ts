import * as v from 'valibot'
import { accountByEmail, hasAuthenticator } from '~/backend/server/auth/accounts'
import { email, password } from '~/backend/server/auth/authCall'
import { mailLink } from '~/backend/server/auth/mailLink'
import { mayAskForMail } from '~/backend/server/auth/mailLimits'
import { currentSession } from '~/backend/server/auth/sessions'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { textsForPerson } from '~/backend/server/notices/inReadersLanguage'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { isOwnPassword } from './identity/ownPassword'
import { mailAddressLink } from './joining/newAddress'
import { pageLink } from './signIn/pageLink'

const wish = v.object({ newEmail: email, password })

/**
 * Gives the caller another address to sign in with. It counts once it is confirmed there, and the old one is told. Whether somebody else
 * has the address is said there alone.
 */
export default edgeFunction(async (call) => {
  const { request, from, asService, backend } = call
  const given = await readBody(request, wish)
  const { session, account } = await currentSession(request, backend)
  if (hasAuthenticator(account) && session.aal !== 'aal2') {
    throw new FunctionProblem(403, 'Enter the code of your authenticator first')
  }
  const { newEmail } = given
  // Who signs in by a provider has the address that they have there.
  if (
    newEmail === account.email.toLowerCase() ||
    account.raw_app_meta_data.providers?.some((name) => name !== 'email')
  ) {
    throw new FunctionProblem(422, 'The address of an account cannot be changed')
  }
  if (!(await isOwnPassword(backend.database, account, given.password))) return { status: 'wrong_password' as const }
  // All that the caller sees is alike, also in their own mailbox.
  const isTaken = (await accountByEmail(backend.database, newEmail)) !== undefined
  if (isTaken) {
    const link = (token_hash: string, type: string) =>
      pageLink('/auth/confirm', { token_hash, type, email: newEmail }, undefined, backend)
    await mailLink({ kind: 'signup', email: newEmail, link }, call)
  } else if (!(await mayAskForMail(backend.database, newEmail, from))) {
    throw new FunctionProblem(429, 'Too many emails. Try again in an hour')
  }
  return asService(async (sql) => {
    await sql.query('update auth.users set email_change = $2 where id = $1', [account.id, newEmail])
    if (!isTaken) await mailAddressLink(sql, account.id, newEmail, backend)
    const t = await textsForPerson(sql, account.id)
    await sendMessage(sql, {
      kind: 'mail',
      to: account.email,
      isOfPlatform: true,
      subject: t('notices:addressChanges', 'Your sign-in address is about to change'),
      text: t(
        'notices:ownAddressChangesText',
        'Your account gets the address {{address}} once it is confirmed there. If this was not you, change your password now.',
        { address: newEmail },
      ),
    })
    return { status: 'waits' as const, email: newEmail }
  })
})
