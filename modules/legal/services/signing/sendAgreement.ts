import { backendClient } from '~/packages/db/backendClient'
import type { JsonObject } from '~/packages/db/jsonObject'
import { createEnvelope } from './createEnvelope'
import { signaturesBelow } from './signaturesBelow'

type Agreement = {
  /** Of the envelope: whoever tries again after a lost answer sends the same one. */
  id: string
  name: string
  html: string
  /** They sign at its end, one after the other. */
  signers: { name: string; email: string }[]
  metadata?: JsonObject
  /** In place of the usual way, where the mail to the first of them is another one. */
  send?: (envelopeId: string) => Promise<unknown>
}

/** Sends a written text to be signed, without anything left to arrange. */
export async function sendAgreement(
  workspaceId: string,
  { id, name, html, signers, metadata, send }: Agreement,
): Promise<void> {
  const found = backendClient.from('inkvalor_envelopes').select('status').eq('id', id)
  const { data: known } = await found.maybeSingle().throwOnError()
  if (known && known.status !== 'draft') return
  if (!known) {
    await createEnvelope(workspaceId, {
      ...(await signaturesBelow(html, signers)),
      id,
      name,
      metadata,
      templateId: null,
      signingOrder: 'sequential',
      importMode: 'vector',
    })
  }
  const [{ prepareDocument }, { fetchEnvelope, sendEnvelope }] = await Promise.all([
    import('~/modules/legal/signing/sending/prepareDocument'),
    import('~/modules/legal/signing/envelopesData'),
  ])
  await prepareDocument(await fetchEnvelope(id), () => undefined)
  await (send ?? sendEnvelope)(id)
}
