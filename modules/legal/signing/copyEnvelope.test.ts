import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { newTeam } from '~/tools/testPeople'
import { fetchEnvelope, updateEnvelope } from './envelopesData'
import { copyEnvelope } from './startEnvelope'

it('keeps the mail and the people of an envelope that is sent anew, and no tie to the one it was a copy of', async () => {
  const { people, workspaceId } = await newTeam('editor')
  await backendClient.auth.signInWithPassword(people.editor)
  const ann = { id: 'ann', name: 'Ann', email: 'ann@kiln.example' }
  const mail = { email_subject: 'Our terms', email_message: 'Dear Ann', signer_instructions: 'By Friday' }
  const id = crypto.randomUUID()
  const row = { id, workspace_id: workspaceId, name: 'Terms', content_format: 'html', content_html: '<p>Terms</p>' }
  const many = { is_bulk_send: true, bulk_recipients: [{ ...ann, error: 'No such address' }] }
  const metadata = { bulk_envelope_id: 'b', deal_id: 'd' }
  const styling = { page_settings: { size: 'a3' } }
  await backendClient
    .from('inkvalor_envelopes')
    .insert({ ...row, ...many, metadata, styling })
    .throwOnError()
  await updateEnvelope({ id, updates: { ...mail, expires_after_days: 7 } })
  const copy = await copyEnvelope(await fetchEnvelope(id), crypto.randomUUID())
  expect(await fetchEnvelope(copy)).toMatchObject({ ...mail, expires_after_days: 7, content_html: '<p>Terms</p>' })
  expect(await fetchEnvelope(copy)).toMatchObject({ is_bulk_send: true, bulk_recipients: [ann], styling })
  expect((await fetchEnvelope(copy)).metadata).toEqual({ deal_id: 'd' })
})
