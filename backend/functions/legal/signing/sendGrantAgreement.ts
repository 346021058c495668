import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { askToSign } from './askToSign'
import { mustSendEnvelopes } from './mustSendEnvelopes'
import { sendEnvelope } from './sendEnvelope'

const uuid = v.pipe(v.string(), v.uuid())
/** What the mail says is written here, from the stored grant. */
export const grantAgreementWish = v.object({
  source: v.literal('equity'),
  template_key: v.literal('equity_grant_agreement'),
  workspaceId: uuid,
  recipient_email: v.pipe(v.string(), v.maxLength(254)),
  grant_id: uuid,
  envelope_id: uuid,
})
type Wish = v.InferOutput<typeof grantAgreementWish>

const mails = sharedLimiter('mail about shares', 100, 3_600_000)

/** One agreement of each grant is on its way. Whoever was faster has sent it. */
async function claim(sql: Sql, { grant_id, envelope_id, workspaceId, recipient_email }: Wish): Promise<void> {
  const [claimed] = await sql.query(
    `update equity_grant_signings s set envelope_id = $2, signer_name = g.grantee_name, signer_email = g.grantee_email
     from equity_grants g where g.id = s.grant_id and g.id = $1 and g.workspace_id = $3 and lower(g.grantee_email) = lower($4)
       and (s.envelope_id = $2 or s.status in ('draft', 'declined')) returning s.id`,
    [grant_id, envelope_id, workspaceId, recipient_email],
  )
  if (!claimed) throw new FunctionProblem(409, 'This agreement is on its way already')
}

/** The holder gets the mail once more, as long as they have not signed. */
async function sendAgain(call: FunctionCall, { grant_id }: Wish): Promise<void> {
  await call.asService(async (sql) => {
    const [signer] = await sql.query<{ id: string }>(
      `update equity_grant_signings a set status = 'sent', problem = null, sent_at = now()
       from internal.signers_on_turn((select envelope_id from equity_grant_signings where grant_id = $1)) s
       where a.grant_id = $1 and lower(s.email) = lower(a.signer_email) returning s.id`,
      [grant_id],
    )
    if (!signer) throw new FunctionProblem(409, 'The holder has signed already')
    await askToSign(sql, call.backend, signer.id)
  })
}

/** Sends a holder the agreement about their grant, or its mail once more. It counts as sent once the mail is on its way. */
export async function sendGrantAgreement(call: FunctionCall, wish: Wish): Promise<{ success: boolean }> {
  const { grant_id, envelope_id, workspaceId } = wish
  const [managed] = await call.asCaller((sql) =>
    sql.query<{ is_out: boolean }>(
      `select coalesce(a.envelope_id = $3 and a.status in ('sent', 'failed'), false) as is_out
       from equity_grants g left join equity_grant_signings a on a.grant_id = g.id
       where g.id = $1 and g.workspace_id = $2 and g.workspace_id in (select my_workspaces('finance', 'manage'))`,
      [grant_id, workspaceId, envelope_id],
    ),
  )
  if (!managed || !call.userId) {
    throw new FunctionProblem(403, 'Only people who manage the finances can change who owns the company')
  }
  if (!(await mails.take(call.backend.database, call.userId))) {
    throw new FunctionProblem(429, 'You have sent many emails. Try again in an hour')
  }
  if (managed.is_out) {
    await sendAgain(call, wish)
    return { success: true }
  }
  await mustSendEnvelopes(call, envelope_id)
  // Claimed in the transaction that sends: what fails leaves nothing behind.
  const claiming: typeof call.asService = (work) =>
    call.asService(async (sql) => {
      await claim(sql, wish)
      return work(sql)
    })
  await sendEnvelope(call.backend, claiming, envelope_id, call.userId)
  return { success: true }
}
