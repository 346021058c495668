import { randomInt } from 'node:crypto'
import * as v from 'valibot'
import { email } from '~/backend/server/auth/authCall'
import { mailsToAddress, mayAskForMail } from '~/backend/server/auth/mailLimits'
import { edgeFunction, type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { textsForPerson } from '~/backend/server/notices/inReadersLanguage'
import { sharedLimiter } from '~/backend/server/limiter'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { hashOfCode, nameOfManaged } from './workspaceEmail/workspaceCode'

/** Of one workspace to all addresses: its name, whatever that says, must not reach many strangers. */
const codesOfWorkspace = sharedLimiter('workspace address', 10, 60 * 60_000)

const wish = v.object({ workspaceId: v.pipe(v.string(), v.uuid()), email })

type Known = { is_confirmed: boolean; is_recent: boolean; expires_at: string }

/** The address by which the caller signs in was confirmed then, and counts for the workspace, too. */
const isOwnAddress = ({ userId, asService }: FunctionCall, workspaceId: string, address: string) =>
  asService(async (sql) => {
    const confirmed = await sql.query(
      `insert into workspace_emails as e (workspace_id, created_by, email, confirmed_at)
       select $1, id, $3, now() from auth.users where id = $2 and lower(email) = $3 and email_confirmed_at is not null
       on conflict (workspace_id, email) do update set confirmed_at = now(), code_hash = null returning id`,
      [workspaceId, userId, address],
    )
    return confirmed.length > 0
  })

/** Mails a code to the address of a workspace, by which an administrator confirms that it is theirs. */
export default edgeFunction(async (call) => {
  const { workspaceId, email: address } = await readBody(call.request, wish)
  const name = await nameOfManaged(call, workspaceId)
  const { database, secrets } = call.backend
  const [known] = await call.asService((sql) =>
    sql.query<Known>(
      `select confirmed_at is not null as is_confirmed, sent_at > now() - interval '1 minute' as is_recent, expires_at
       from workspace_emails where workspace_id = $1 and email = $2`,
      [workspaceId, address],
    ),
  )
  if (known?.is_confirmed || (await isOwnAddress(call, workspaceId, address))) return { alreadyVerified: true }
  if (known?.is_recent) return { reused: true, expiresAt: known.expires_at }
  const mayAsk =
    (await codesOfWorkspace.take(database, workspaceId)) && (await mayAskForMail(database, address, call.from))
  if (!mayAsk || !(await mailsToAddress.take(database, address))) {
    throw new FunctionProblem(429, 'Too many emails. Try again in an hour')
  }
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  return call.asService(async (sql) => {
    // Of two that ask at the same moment only one has a code sent.
    const [sent] = await sql.query<{ expires_at: string }>(
      `insert into workspace_emails as e (workspace_id, created_by, email, code_hash, sent_at, expires_at)
       values ($1, $2, $3, $4, now(), now() + interval '15 minutes')
       on conflict (workspace_id, email) do update set created_by = excluded.created_by, code_hash = excluded.code_hash,
         sent_at = excluded.sent_at, expires_at = excluded.expires_at, tries = 0
       where e.confirmed_at is null and e.sent_at < now() - interval '1 minute' returning expires_at`,
      [workspaceId, call.userId, address, hashOfCode({ workspaceId, email: address, code }, secrets.signingKey)],
    )
    if (!sent) return { reused: true, expiresAt: known?.expires_at }
    const t = await textsForPerson(sql, call.userId ?? undefined)
    await sendMessage(sql, {
      kind: 'mail',
      to: address,
      workspace_id: workspaceId,
      isOfPlatform: true,
      subject: t('notices:workspaceEmail', 'Confirm the address of {{name}}', { name }),
      text: t(
        'notices:workspaceEmailText',
        'Type this code in Zorvex to confirm that {{name}} can be reached at this address. It works for 15 minutes. If you do not know {{name}}, nothing needs to be done.',
        { name },
      ),
      code,
    })
    return { reused: false, expiresAt: sent.expires_at }
  })
})
