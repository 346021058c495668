import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import type { JsonObject } from '~/packages/db/jsonObject'
import type { EnvelopeField } from '~/packages/core/signing/envelopeFields'

/** A recipient while the sender arranges them. */
export type ClientSigner = {
  id: string
  name: string
  email: string
  phone?: string
  requireSmsVerification?: boolean
  /** The step: those with the same number sign together. */
  order: number
  /** "cc" gets a copy and signs nothing. */
  recipientType?: 'signer' | 'cc'
}

export type NewEnvelope = {
  id?: string
  templateId: string | null
  name: string
  contentHtml?: string | null
  contentFormat: 'html' | 'pdf'
  fields: EnvelopeField[]
  signingOrder: string
  importMode: string
  signers: ClientSigner[]
  /** The record for which people sign: `deal_id`, `contact_id`, `company_id`. */
  metadata?: JsonObject
  /** Further columns, such as what its mail says. */
  columns?: JsonObject
}

/** How recipients are sent to `save_envelope`. */
export const storedSigners = (signers: ClientSigner[]): Json =>
  signers.map(({ id, name, email, phone, requireSmsVerification, order, recipientType }) => ({
    id,
    name,
    email,
    phone: phone ?? null,
    order_index: order,
    recipient_type: recipientType ?? 'signer',
    require_sms_verification: requireSmsVerification ?? false,
  }))

/**
 * A new draft with its signers, to go on with in the envelope editor. The same `id` makes the same envelope, however often it is
 * asked for.
 */
export async function createEnvelope(workspaceId: string, envelope: NewEnvelope): Promise<{ id: string }> {
  if (!workspaceId) throw new Error('No workspace selected')
  const id = envelope.id ?? crypto.randomUUID()
  const values: Json = {
    name: envelope.name,
    template_id: envelope.templateId,
    content_html: envelope.contentHtml ?? null,
    content_format: envelope.contentFormat,
    fields: envelope.fields,
    signing_order: envelope.signingOrder,
    import_mode: envelope.importMode,
    metadata: envelope.metadata ?? null,
    ...envelope.columns,
  }
  await backendClient
    .rpc('save_envelope', {
      p_id: id,
      p_workspace_id: workspaceId,
      p_values: values,
      p_signers: storedSigners(envelope.signers),
    })
    .throwOnError()
  return { id }
}
