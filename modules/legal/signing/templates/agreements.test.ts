import { backendClient } from '~/packages/db/backendClient'
import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'
import { fetchEnvelope } from '~/modules/legal/signing/envelopesData'
import { startFromTemplate } from '~/modules/legal/signing/startEnvelope'
import { agreementContentOf, createAgreementTemplate, saveAgreementTemplate } from './agreementTemplates'

const signer = { id: crypto.randomUUID(), name: 'Client', email: '', order: 1 }
const field = {
  id: crypto.randomUUID(),
  type: 'signature' as const,
  signerId: signer.id,
  required: true,
  value: '',
  label: '',
  placementMode: 'inline' as const,
}

it('gives each envelope the signers and fields of its template, and keeps two people from overwriting each other', async () => {
  const { workspaceId, people: team } = await newTeam('owner')
  const { email, password } = team.owner
  await backendClient.auth.signInWithPassword({ email, password })
  const content = agreementContentOf({
    contentFormat: 'html',
    contentHtml: `<p>Signed: <span data-field="${field.id}"></span></p>`,
    fields: [field],
    signers: [signer],
  })
  const id = crypto.randomUUID()
  const template = { workspaceId, id, name: 'Kiln rental', description: '', content }
  await createAgreementTemplate(template)
  const start = { workspaceId, id: crypto.randomUUID() }
  const people = [{ id: 'ann', name: 'Ann', email: 'ann@kiln.example' }]
  const envelope = await fetchEnvelope(await startFromTemplate(start, template, people))
  const [person] = envelope.signers
  // In whose place each of the people comes.
  expect(person).toMatchObject({ name: 'Client', email: null })
  expect(envelope).toMatchObject({ is_bulk_send: true, bulk_recipients: people })
  expect(envelope.fields).toMatchObject([{ type: 'signature', signerId: person?.id }])
  expect(envelope.content_html).toContain(`data-field="${envelope.fields[0]?.id}"`)

  const { data } = await backendClient
    .from('inkvalor_agreement_templates')
    .select('updated_at')
    .eq('id', id)
    .single()
    .throwOnError()
  const change = (name: string) => saveAgreementTemplate({ id, ...data }, { name, content })
  expect(await change('First')).toBeTruthy()
  expect(await change('Second')).toBeUndefined()
})
