import { QueryClient } from '@tanstack/react-query'
import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { backendItself, newTeam } from '~/tools/testPeople'
import { draftQuery, saveDraft } from './draftsData'

it('opens a forwarded mail again with its files, without the pictures of its text', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const [id, mailboxId] = [crypto.randomUUID(), crypto.randomUUID()]
  const mailbox = { id: mailboxId, email_address: `${mailboxId}@kiln.example`, mailbox_type: 'shared' }
  await backendItself()
    .from('mail_mailboxes')
    .insert({ ...mailbox, workspace_id: workspaceId })
    .throwOnError()
  await backendClient.auth.signInWithPassword(people.owner)
  const mail = { to: [], cc: [], bcc: [], subject: 'Fwd: Glaze', bodyHtml: '<img src="cid:glaze">' }
  await saveDraft({ id, workspaceId }, mailbox, mail)
  const file = { message_id: id, workspace_id: workspaceId, storage_path: 'glaze' }
  const files = [
    { ...file, name: 'glaze.png', content_id: 'glaze' },
    { ...file, name: 'Prices.csv', content_id: null },
  ]
  await backendClient.from('mail_attachments').insert(files).throwOnError()
  const draft = await new QueryClient().fetchQuery(draftQuery(id))
  expect(draft?.files.map(({ name }) => name)).toEqual(['Prices.csv'])
})
