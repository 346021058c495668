import { comma } from '~/packages/core/languages/comma'
import type { ClientSigner } from '~/modules/legal/services/signing/createEnvelope'
import type { EnvelopeField } from '~/packages/core/signing/envelopeFields'
import { translations } from '~/packages/core/translations'

/** In whose place each recipient of a bulk envelope comes. */
export const standIn = (signers: ClientSigner[]): ClientSigner | undefined => signers.find(({ email }) => email === '')

/**
 * What is missing before the send dialog may open, in words for the sender. The database asks the same once more before anything
 * goes out.
 */
export function checkFieldsBeforeSend(
  fields: EnvelopeField[],
  signers: ClientSigner[],
  isBulk = false,
): string | undefined {
  const t = translations.t
  const asked = signers.filter(({ recipientType }) => recipientType !== 'cc')
  if (asked.length === 0) return t('esignature:addSigner', 'Add at least one person who signs')
  if (fields.length === 0) {
    return t('esignature:i18n.pleaseAddAtLeastOneField', 'Please add at least one field before sending the envelope.')
  }
  const missing = asked.filter(({ id }) => !fields.some(({ signerId }) => signerId === id)).map(({ name }) => name)
  if (missing.length > 0) {
    const names = missing.join(comma())
    return t('esignature:fieldEditor.addFieldForSigners', 'Please add at least one field for: {{names}}', { names })
  }
  if (fields.some(({ signerId }) => !asked.some(({ id }) => id === signerId))) {
    return t('esignature:fieldOfNobody', 'A field belongs to nobody. Choose who fills it in, or delete it')
  }
  const stand = isBulk ? standIn(signers) : undefined
  const unreached = signers.filter((signer) => !signer.email && signer !== stand).map(({ name }) => name)
  if (unreached.length > 0) {
    return t('esignature:addressMissing', 'The email address is missing: {{names}}', { names: unreached.join(comma()) })
  }
  return undefined
}
