import type { EnvelopeField } from '~/packages/core/signing/envelopeFields'
import { letterOfText } from '~/packages/core/languages/letterOfText'
import type { ClientSigner } from './createEnvelope'

/** A written text with a place below it where each of the people signs, one after the other, in its own language. */
export async function signaturesBelow(html: string, people: { name: string; email: string }[]) {
  const { t } = await letterOfText(html, 'esignature')
  const signers = people.map((person, index): ClientSigner => ({
    ...person,
    id: crypto.randomUUID(),
    order: index + 1,
  }))
  const fields = signers.map((person): EnvelopeField => ({
    id: crypto.randomUUID(),
    type: 'signature',
    signerId: person.id,
    required: true,
    value: '',
    label: t('esignature:signatureOf', 'Signature of {{name}}', { name: person.name }),
    placementMode: 'inline',
  }))
  // In one paragraph, as those stay on one page: nobody signs on the page after their name.
  const places = fields.map(({ id, label }) => `<p>${label}<br><span data-field="${id}"></span></p>`)
  return { contentHtml: html + places.join(''), contentFormat: 'html' as const, fields, signers }
}
