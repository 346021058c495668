/*
 * Checks who may read, answer and manage a mailbox that several people share. `sharedMailbox` sets
 * up a workspace with one such mailbox, a support department tied to it and one mail, and `share`
 * names members as the owner would. As long as nobody is named, the whole team has access; the
 * first name closes the mailbox to all others. The tests therefore look at the same data before
 * and after sharing, through the client of each person.
 */
import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam } from '~/tools/testPeople'

/** A mailbox that a team shares, with a mail in it that customers' support has, too. */
async function sharedMailbox() {
  const team = await newTeam('owner', 'editor', 'admin')
  const { workspaceId: workspace_id } = team
  const [mailbox_id, thread_id, message_id] = [1, 2, 3].map(() => crypto.randomUUID())
  const own = { workspace_id, mailbox_id: mailbox_id! }
  const address = `support@${mailbox_id}.example`
  const backend = backendItself()
  const mailbox = { id: mailbox_id!, workspace_id, email_address: address, mailbox_type: 'shared' }
  await backend.from('mail_mailboxes').insert(mailbox).throwOnError()
  const department = { ...own, department: 'support' }
  // Has to come before the mail. Nothing here writes to `support_inbound_emails`, so the row that
  // the tests count there comes about when the mail is stored in a mailbox tied to support.
  await backend.from('workspace_department_mailboxes').insert(department).throwOnError()
  await backend
    .from('mail_threads')
    .insert({ ...own, id: thread_id! })
    .throwOnError()
  const mail = {
    ...own,
    id: message_id!,
    thread_id: thread_id!,
    folder: 'inbox',
    subject: 'Chipped',
    from_address: 'a@b.example',
  }
  await backend.from('mail_messages').insert(mail).throwOnError()
  // Acts as the owner, so the rules for managing members apply. A second call for the same person
  // changes the role and adds no second row.
  const share = (userId: string, role: string) =>
    team.people.owner.client
      .from('mail_shared_mailbox_members')
      .upsert({ ...own, user_id: userId, role }, { onConflict: 'mailbox_id,user_id' })
      .throwOnError()
  return { ...team, own, thread_id: thread_id!, message_id: message_id!, share }
}

it('opens a mailbox to the whole team until it names people, and lets only those answer who may', async () => {
  const { workspaceId, people, own, share } = await sharedMailbox()
  const { owner, editor, admin } = people
  // Gives the number of mails, the number of waiting support mails and then one `may_write` for
  // each mailbox listed. [1, 1, false] is a reader who sees both but may not answer; [0, 0] has no
  // third value, since no mailbox is listed at all.
  const seenBy = async ({ client }: typeof owner) => {
    const [mails, waiting, mailboxes] = await Promise.all([
      client.from('mail_messages').select('id').eq('mailbox_id', own.mailbox_id).throwOnError(),
      client.from('support_inbound_emails').select('id').eq('workspace_id', workspaceId).throwOnError(),
      client.rpc('read_mailboxes', { p_workspace_id: workspaceId }).throwOnError(),
    ])
    return [mails.data.length, waiting.data.length, ...mailboxes.data.map(({ may_write }) => may_write)]
  }
  const send = ({ client }: typeof owner) => {
    const text = { subject: 'Re: Chipped', bodyHtml: '<p>Sorry</p>', bodyText: 'Sorry', to: ['a@b.example'] }
    return callFunction(client, 'mail-send', {
      workspaceId,
      mailboxId: own.mailbox_id,
      requestId: crypto.randomUUID(),
      ...text,
    })
  }
  expect(await Promise.all([owner, editor, admin].map(seenBy))).toEqual([1, 2, 3].map(() => [1, 1, true]))

  // Only the editor and the admin are named, so the owner loses sight of the mailbox, although it
  // was the owner who named them.
  await share(editor.userId, 'reader')
  await share(admin.userId, 'writer')
  expect(await Promise.all([owner, editor, admin].map(seenBy))).toEqual([
    [0, 0],
    [1, 1, false],
    [1, 1, true],
  ])
  const log = owner.client
    .from('mail_audit_log')
    .select('action, person:metadata->>person')
    .eq('action', 'member_added')
  expect((await log.order('created_at').throwOnError()).data).toMatchObject([
    { person: editor.userId },
    { person: admin.userId },
  ])
  // A reader is stopped on both ways out: by the database when storing a draft, and by the send
  // function with 403.
  const draft = { ...own, is_draft: true, is_outbound: true }
  expect((await editor.client.from('mail_messages').insert(draft)).error).toBeTruthy()
  expect(await send(editor)).toEqual({ refused: 403 })
  expect(await send(admin)).toHaveProperty('id')
  // Campaigns may leave only from mailboxes in which the person may write, so the reader is
  // offered none and the writer one.
  const senders = ({ client }: typeof owner) => client.rpc('campaign_senders', { p_workspace_id: workspaceId })
  expect((await senders(editor).throwOnError()).data).toEqual([])
  expect((await senders(admin).throwOnError()).data).toHaveLength(1)
  // A reader tries to become a writer. The update is filtered and not refused, hence no error but
  // an empty list of changed rows.
  const member = { ...own, user_id: editor.userId, role: 'writer' }
  const raised = editor.client.from('mail_shared_mailbox_members').update(member).eq('user_id', editor.userId)
  expect((await raised.select().throwOnError()).data).toEqual([])

  // Once the mailbox is gone, what waits of it goes to those who manage tickets.
  await backendItself().from('mail_mailboxes').delete().eq('id', own.mailbox_id).throwOnError()
  // The mails are gone with the mailbox, but the support mail remains: the owner sees it again,
  // and the editor, a reader until now, no longer does.
  expect(await Promise.all([owner, editor].map(seenBy))).toMatchObject([
    [0, 1],
    [0, 0],
  ])
})

it('keeps notes and readers among those who share the mailbox, in the name of whoever writes', async () => {
  const { workspaceId, people, own, thread_id, message_id, share } = await sharedMailbox()
  const { owner, editor, admin } = people
  await share(editor.userId, 'reader')
  await share(admin.userId, 'writer')
  const note = { ...own, thread_id, message_id, body: 'They asked before' }
  const notes = (who: typeof owner) => who.client.from('mail_internal_notes')
  // The note claims to be from the admin, but the author has to be whoever is signed in.
  const { data: written } = await notes(editor)
    .insert({ ...note, created_by: admin.userId })
    .select()
    .single()
    .throwOnError()
  expect(written).toMatchObject({ author_user_id: editor.userId, mentions: null })
  // The owner is not among the named members. Writing gives an error, while reading just finds
  // nothing.
  expect((await notes(owner).insert(note)).error).toBeTruthy()
  expect((await notes(owner).select().throwOnError()).data).toEqual([])

  const receipt = { workspace_id: workspaceId, message_id }
  const once = { onConflict: 'message_id,user_id' }
  // The second receipt must replace the time of the first and not add a row, so a single one with
  // 09:00 remains. The person is not passed, so the database takes it from the session.
  for (const read_at of ['2026-05-04T08:00:00Z', '2026-05-04T09:00:00Z']) {
    await editor.client
      .from('mail_read_receipts')
      .upsert({ ...receipt, read_at }, once)
      .throwOnError()
  }
  const { data: read } = await admin.client.from('mail_read_receipts').select('user_id, read_at').throwOnError()
  expect(read).toEqual([{ user_id: editor.userId, read_at: expect.stringContaining('09:00') }])

  // Two people are mentioned, but the owner cannot open the mailbox. Only the admin is told, and
  // the owner comes back under `closed`, so that the writer can learn of it.
  const told = await callFunction(editor.client, 'notify-comment-mentions', {
    workspace_id: workspaceId,
    entity_type: 'mail',
    entity_id: message_id,
    entity_label: 'mail',
    comment_id: written.id,
    comment_html: note.body,
    mentioned_user_ids: [owner.userId, admin.userId],
    target_url: `/intelligence/mail?message=${message_id}`,
  })
  expect(told).toEqual({ told: 1, closed: [owner.userId] })
})
