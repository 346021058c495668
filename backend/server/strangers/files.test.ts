/*
 * Both tests check that a person who names a colleague's file in rows of their own gains no power
 * over it. Files go into storage through `store`, each uploaded by the person who is to own it,
 * and then the editor writes rows that hold the paths. The first test looks at which files survive
 * when those rows are deleted, the second at whether a share link hands out the recording.
 */
import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, newVisitor, runJobs } from '~/tools/testPeople'

type Person = Awaited<ReturnType<typeof newTeam<'owner'>>>['people']['owner']

/**
 * The path starts with the id of the uploader, so a path alone tells whose file it is. The bucket
 * is not part of it, and callers put it into rows as it stands.
 */
async function store({ client, userId }: Person, bucket: string, ending = 'webm') {
  const path = `${userId}/${crypto.randomUUID()}.${ending}`
  const { error } = await client.storage.from(bucket).upload(path, new Blob(['wages'], { type: 'audio/webm' }))
  expect(error).toBeNull()
  return path
}

it('removes no file of a colleague with the draft that names it', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const mailbox = { id: crypto.randomUUID(), mailbox_type: 'hosted', user_id: editor.userId }
  await backendItself()
    .from('mail_mailboxes')
    .insert({ ...mailbox, workspace_id, email_address: `${mailbox.id}@kiln.example` })
    .throwOnError()
  const draft = { id: crypto.randomUUID(), mailbox_id: mailbox.id, is_draft: true, is_outbound: true }
  await editor.client
    .from('mail_messages')
    .insert({ ...draft, workspace_id })
    .throwOnError()
  const [foreign, own] = [await store(owner, 'mail_assets'), await store(editor, 'mail_assets')]
  const files = [foreign, own].map((storage_path) => ({ workspace_id, message_id: draft.id, name: 'a', storage_path }))
  await editor.client.from('mail_attachments').insert(files).throwOnError()
  await editor.client.from('mail_attachments').delete().eq('message_id', draft.id).throwOnError()
  // The files are looked at only after this job has run. That the editor's own file is gone proves
  // that the job did its work, so the owner's file has not survived merely because nothing
  // happened.
  await runJobs('remove-files')
  const isThere = async ({ client }: Person, path: string) =>
    (await client.storage.from('mail_assets').download(path)).error === null
  expect([await isThere(owner, foreign), await isThere(editor, own)]).toEqual([true, false])
})

it('opens by the link to a recording only what its owner has recorded', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor')
  const { owner, editor } = people
  const mediaOf = async (audio_url: string) => {
    const id = crypto.randomUUID()
    await editor.client.from('notetaker_transcriptions').insert({ id, workspace_id, audio_url }).throwOnError()
    const link = { id: crypto.randomUUID(), transcription_id: id }
    await editor.client.from('notetaker_share_links').insert(link).throwOnError()
    const { secret } = await callFunction(editor.client, 'link-address', { kind: 'recording', id: link.id })
    return (await callFunction(newVisitor(), 'notetaker-shared-recording', { action: 'view', link: secret })).media
  }
  // The editor's own recording must open first. Otherwise the null below could come from a broken
  // link and would prove nothing about the owner's file.
  expect(await mediaOf(await store(editor, 'auto-live'))).toContain('/auto-live/')
  expect(await mediaOf(await store(owner, 'auto-live'))).toBeNull()
})
