import type { Sql } from '~/backend/server/database/database'
import { composeSignatures, type SignaturePolicy } from '~/packages/core/mail/composeSignatures'
import { splitQuote, withQuote } from '~/packages/core/mail/quoteBlock'
import { splitSignature, withSignature } from '~/packages/core/mail/signatureBlock'
import {
  buildSignatureVariables,
  toSignatureProfile,
  withWholeAddresses,
} from '~/packages/core/mail/signatureVariables'
import type { MailToSend } from './mailToSend'
import type { Sender } from './sender'

/** The mail with the signature that the company wants in place of everybody's, also where the page has left it out. */
export async function companyLines(
  sql: Sql,
  mail: Pick<MailToSend, 'workspaceId' | 'bodyHtml'> & { mailboxId?: string },
  sender: Sender,
  userId: string | undefined,
  address: string,
): Promise<string> {
  const policies = await sql.query<SignaturePolicy>(
    'select body_html, enforce_mode from my_signature_policies($1, $2)',
    [mail.workspaceId, mail.mailboxId ?? null],
  )
  if (!policies.some(({ enforce_mode }) => enforce_mode === 'forced')) return mail.bodyHtml
  const [profile] = await sql.query<{ row: Record<string, unknown> }>(
    `select to_jsonb(p) || jsonb_build_object('logo_url', coalesce(p.logo_url, w.settings #>> '{branding,logo_url}')) as row
     from profiles p, workspaces w where p.user_id = $1 and w.id = $2`,
    [userId ?? null, mail.workspaceId],
  )
  const known = withWholeAddresses(toSignatureProfile(profile?.row), new URL(address).origin)
  const variables = buildSignatureVariables(known, {
    mailboxEmail: sender.email,
    mailboxDisplayName: sender.name,
  })
  const { text, quote } = splitQuote(mail.bodyHtml)
  return withQuote(withSignature(splitSignature(text).body, composeSignatures('', policies, variables)), quote)
}
