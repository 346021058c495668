import type { EnvelopeField } from '~/packages/core/signing/envelopeFields'
import type { SigningField } from '~/packages/core/signing/openedSigning'

/** A field as its signer gets it: empty, and without whose it is. */
export function fieldOfSigner(field: EnvelopeField): SigningField {
  const {
    id,
    type,
    dateFormat,
    label,
    anchorText,
    required,
    page = 0,
    x = 0,
    y = 0,
    width = 0.2,
    height = 0.03,
  } = field
  return { id, type, dateFormat, label, anchorText, required, value: '', page, x, y, width, height }
}
