import { sendAgreement } from '~/modules/legal/services/signing/sendAgreement'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { callFunction } from '~/packages/db/callFunction'
import type { GrantFacts } from '~/modules/legal/equity/papers/papersData'
import { isOut, type GrantAgreement } from './agreements'

/** The agreement of a grant, or nothing. */
export const agreementQuery = (grantId: string) =>
  backendQuery(['grant-agreements', grantId], () =>
    backendClient.from('equity_grant_signings').select().eq('grant_id', grantId),
  )

/** Keeps the text until it goes out, with the envelope in which somebody prepares that. False where it is out already. */
export const keepAgreement = async (p_grant_id: string, p_html: string, p_envelope_id?: string) =>
  (await backendClient.rpc('keep_grant_agreement', { p_grant_id, p_html, p_envelope_id }).throwOnError()).data

type Sending = {
  grant: GrantFacts
  agreement: GrantAgreement
  /** Whoever signs for the company, after the holder. */
  sender: { name: string; email: string }
  /** Of the paper, as the holder reads it. */
  name: string
  /** Of the envelope, unless one is out already. */
  envelopeId: string
}

/** Sends the holder their agreement, or its mail once more. To another address it goes in another envelope. */
export async function sendGrantAgreement({ grant, agreement, sender, name, envelopeId }: Sending): Promise<void> {
  const { workspace_id: workspaceId, id: grant_id, grantee_name, grantee_email } = grant
  const email = grantee_email ?? ''
  const send = (envelope_id: string) =>
    callFunction('send-notification', {
      source: 'equity',
      template_key: 'equity_grant_agreement',
      workspaceId,
      recipient_email: email,
      grant_id,
      envelope_id,
    })
  if (isOut(agreement) && agreement.envelope_id) {
    if (agreement.signer_email?.toLowerCase() === email.toLowerCase()) {
      await send(agreement.envelope_id)
      return
    }
    await backendClient.rpc('recall_envelope', { p_id: agreement.envelope_id }).throwOnError()
  }
  const signers = [{ name: grantee_name ?? email, email }, ...(sender.email === email ? [] : [sender])]
  await sendAgreement(workspaceId, { id: envelopeId, name, html: agreement.html_content, signers, send })
}
