import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { companyLook } from '~/backend/server/mail/companyLook'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'
import { keepLanguage, letterTo } from '~/backend/server/mail/letterTo'
import { grantAgreementMail, type GrantVariables } from './equityMail'
import { mailColumns, signingLetter, type AskedByMail } from './signingLetter'
import { signingLink } from './signingLink'

type Asked = AskedByMail & {
  id: string
  email: string
  proposal_id: string | null
  sender_id: string | null
  workspace_id: string
  email_subject: string | null
  email_message: string | null
  signer_instructions: string | null
  language: string | null
  /** The agreement about a grant, whose mail to the holder says more. */
  agreement: (GrantVariables & { id: string; company: string; entity_id: string }) | null
}

/** What the mail to a signer says. Only what the database holds: never what a page sends. */
const read = `
  select s.id, s.name, s.email, coalesce($2, e.created_by) as sender_id, e.metadata ->> 'proposal_id' as proposal_id, e.name as document, e.workspace_id, e.email_subject,
    e.email_message, e.signer_instructions, e.language,
    (e.expires_at at time zone internal.zone_of(e.workspace_id))::date::text as last_day, ${mailColumns},
    (select jsonb_build_object('id', a.id, 'entity_id', c.id, 'company', coalesce(nullif(c.legal_name, ''), c.entity_name), 'grantee_name', s.name, 'kind', g.grant_type,
       'shares', trim_scale(g.shares_granted)::text, 'exercise_price', coalesce(trim_scale(g.exercise_price)::text || coalesce(' ' || c.currency, ''), ''),
       'grant_date', g.grant_date, 'vesting_start', g.vesting_start_date)
     from equity_grant_signings a join equity_grants g on g.id = a.grant_id join equity_entities c on c.id = g.entity_id
     where a.envelope_id = e.id and lower(a.signer_email) = lower(s.email)) as agreement
  from inkvalor_envelope_signers s join inkvalor_envelopes e on e.id = s.envelope_id join workspaces w on w.id = e.workspace_id
    left join profiles p on p.user_id = coalesce($2, e.created_by)
  where s.id = $1`

/** Mails a signer the link to what they sign, the same one each time, in the name of the sender or of whoever reminds. */
export async function askToSign(
  sql: Sql,
  backend: Backend,
  signerId: string,
  isReminder = false,
  by: string | null = null,
): Promise<void> {
  const [asked] = await sql.query<Asked>(read, [signerId, by])
  if (!asked) throw new Error('The signer is gone')
  const href = await signingLink(sql, backend, asked)
  const written = await letterTo(sql, asked.workspace_id, asked.email, {
    sender: asked.sender_id,
    chosen: asked.language,
  })
  if (asked.language) await keepLanguage(sql, asked.workspace_id, [asked.email], written)
  const { agreement: grant } = asked
  const granting = { workspace_id: asked.workspace_id, entity_id: grant?.entity_id, company: grant?.company }
  const look = grant && (await companyLook(sql, granting, backend.address))
  const from = look ? { ...asked, workspace: grant.company, logo: look.logo ?? null, color: look.color } : asked
  const { letter, replyTo, link, until, note, logo } = signingLetter(from, {
    letter: written,
    backend,
    href,
    isReminder,
    own: isReminder ? {} : { subject: asked.email_subject, body: asked.email_message },
    more: asked.signer_instructions,
  })
  const agreement = isReminder ? null : grant
  const branding = { logo_url: logo, primary_color: from.color, company_name: agreement?.company }
  await sendToCustomer(
    sql,
    asked.workspace_id,
    asked.email,
    {
      ...(agreement
        ? grantAgreementMail(
            agreement,
            branding,
            href,
            [until, note].filter((text) => text !== null),
            written,
          )
        : letter),
      agreement: agreement?.id,
      entityId: grant?.entity_id,
      replyTo,
      writer: asked.sender_id,
      link,
    },
    // What somebody gets of the company is between the two.
    agreement ? ['hr'] : ['sales', 'support'],
  )
  if (agreement) {
    await sql.query('update equity_grant_signings set signer_id = $2 where id = $1', [agreement.id, signerId])
  }
  await sql.query(
    isReminder
      ? 'update inkvalor_envelope_signers set reminded_at = now() where id = $1'
      : `update inkvalor_envelope_signers set status = 'notified', notified_at = now() where id = $1`,
    [signerId],
  )
  if (!isReminder) await sql.query('select internal.tell_signer($1)', [signerId])
  await sql.query('select internal.note_envelope(envelope_id, $2, id) from inkvalor_envelope_signers where id = $1', [
    signerId,
    isReminder ? 'reminded' : 'notified',
  ])
}

/**
 * Writes to those whose turn it is and who have not heard of it. Call it after a signature, too: where a step is done, the next
 * one begins. Answers how many still have to sign.
 */
export async function askNextSigners(sql: Sql, backend: Backend, envelopeId: string): Promise<number> {
  const waiting = await sql.query<{ id: string; status: string }>(
    'select id, status from internal.signers_on_turn($1)',
    [envelopeId],
  )
  for (const { id, status } of waiting) {
    // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
    if (status === 'pending') await askToSign(sql, backend, id)
  }
  return waiting.length
}
