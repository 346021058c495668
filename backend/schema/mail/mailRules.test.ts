/*
 * Checks that rules sort mail on arrival, on request and by a timed job, and who may make them.
 * `correspondents` gives an admin and an editor a mailbox each; the admin writes through the real
 * send function, and the editor owns the rules and reads the result. Rules for arriving mail must
 * be stored before the mails are written. The job that goes by age gets its clock from the test,
 * so that nobody has to wait for an hour.
 */
import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

/** Two colleagues with a mailbox each, of whom one writes to the other. */
async function correspondents() {
  const { workspaceId: workspace_id, people } = await newTeam('admin', 'editor')
  // The id serves as the domain, too, so each mailbox has a domain of its own and a rule on the
  // sender's domain can tell the two apart.
  const mailbox = (user_id: string) => {
    const id = crypto.randomUUID()
    return { id, workspace_id, user_id, email_address: `own@${id}.example`, mailbox_type: 'personal' }
  }
  const [from, to] = [mailbox(people.admin.userId), mailbox(people.editor.userId)]
  await backendItself().from('mail_mailboxes').insert([from, to]).throwOnError()
  const { client } = people.editor
  const write = (subject: string) =>
    callFunction(people.admin.client, 'mail-send', {
      workspaceId: workspace_id,
      mailboxId: from.id,
      requestId: crypto.randomUUID(),
      to: [to.email_address],
      subject,
      bodyHtml: '<p>Attached</p>',
      bodyText: 'Attached',
    })
  // Sorted by arrival, so that the expectations can go by position.
  const mails = async () => {
    const own = client.from('mail_messages').select('subject, folder, custom_folder_id, labels, is_read')
    return (await own.eq('mailbox_id', to.id).order('received_at').throwOnError()).data
  }
  const folder = { id: crypto.randomUUID(), workspace_id, mailbox_id: to.id, name: 'Invoices' }
  await client.from('mail_folders').insert(folder).throwOnError()
  const own = { workspace_id, mailbox_id: to.id }
  return { people, client, from, own, folder, write, mails }
}

it('sorts mail as it arrives, by the rules in their order, until one moves it', async () => {
  const { people, client, from, own, folder, write, mails } = await correspondents()
  // Written in capitals while the subjects say 'invoice': the match must not depend on case.
  const rule = { ...own, match_subject_contains: 'INVOICE' }
  // The label that is there already is the one that is meant.
  await client
    .from('mail_folders')
    .insert({ ...own, kind: 'label', name: 'money' })
    .throwOnError()
  const label = { ...rule, id: crypto.randomUUID(), action: 'label', action_label: 'Money' }
  // 'Your invoice 1' gets the label once although two rules set it, skips the rule that is
  // switched off, fails the one for 'invoice 2' and is moved to the folder. 'Your invoice 2' is
  // labelled and then goes to spam. Moving ends the sorting, so neither reaches the last rule, and
  // both stay unread.
  const made = [
    label,
    { ...rule, action: 'label', action_label: 'MONEY' },
    { ...rule, action: 'mark_read', enabled: false },
    {
      ...own,
      match_from_domain: from.email_address.split('@')[1],
      match_subject_contains: 'invoice 2',
      action: 'mark_spam',
    },
    { ...rule, action: 'move_to_folder', action_folder_id: folder.id },
    { ...rule, action: 'mark_read' },
  ]
  // The rules carry no position, so their order can only come from the order in which they are
  // stored. One insert for all would leave it open.
  for (const one of made) await client.from('mail_action_rules').insert(one).throwOnError()
  for (const subject of ['Your invoice 1', 'Your invoice 2', 'Hello']) await write(subject)
  const plain = { folder: 'inbox', custom_folder_id: null, labels: [], is_read: false }
  expect(await mails()).toEqual([
    { ...plain, subject: 'Your invoice 1', custom_folder_id: folder.id, labels: ['money'] },
    { ...plain, subject: 'Your invoice 2', folder: 'spam', labels: ['money'] },
    { ...plain, subject: 'Hello' },
  ])

  // Both invoices have the label already, so the rule finds nothing to change and returns no
  // earlier states.
  expect((await client.rpc('apply_mail_rule', { p_id: label.id }).throwOnError()).data).toEqual([])
  // Without its name no mail would arrive.
  expect(
    (await client.from('mail_action_rules').insert({ ...rule, action: 'label', action_label: ' ' })).error,
  ).toBeTruthy()

  // What holds for everybody is up to administrators, and nobody sorts the mail of a colleague.
  const everywhere = { workspace_id: own.workspace_id, match_subject_contains: 'x', action: 'archive' }
  expect((await client.from('mail_action_rules').insert(everywhere)).error).toBeTruthy()
  // The admin may make the same rule without a mailbox, as the next line shows. What is refused
  // here is thus the mailbox of the editor, not the role.
  expect((await people.admin.client.from('mail_action_rules').insert({ ...everywhere, ...own })).error).toBeTruthy()
  expect((await people.admin.client.from('mail_action_rules').insert(everywhere)).error).toBeNull()
})

it('applies a rule to stored mail once, brings that back, and runs those on age later', async () => {
  const { client, own, write, mails } = await correspondents()
  await write('Plates')
  await write('Bowls')
  const rule = { ...own, id: crypto.randomUUID(), match_subject_contains: 'plates', action: 'archive' }
  // Takes the rule itself and not its id, so the reach can be asked before the rule is stored.
  // Once the rule has been applied the count is 0, as the archived mail needs no change.
  const count = async () => (await client.rpc('count_mail_for_rule', { p_rule: rule }).throwOnError()).data
  expect(await count()).toBe(1)
  await client.from('mail_action_rules').insert(rule).throwOnError()
  // The answer holds the states from before the change, in the form that `restore_mail` takes to
  // undo it.
  const { data: before } = await client.rpc('apply_mail_rule', { p_id: rule.id }).throwOnError()
  expect((await mails()).map(({ folder }) => folder)).toEqual(['archive', 'inbox'])
  expect(await count()).toBe(0)
  await client.rpc('restore_mail', { p_states: before }).throwOnError()
  expect((await mails()).map(({ folder }) => folder)).toEqual(['inbox', 'inbox'])

  const made = new Date(Date.now() - 10 * 60_000).toISOString()
  const older = {
    ...own,
    created_at: made,
    match_older_than_minutes: 60,
    match_subject_contains: 'bowls',
    action: 'mark_read',
  }
  await backendItself().from('mail_action_rules').insert(older).throwOnError()
  // Runs the job as if it were ten minutes later. Fresh mails are then about ten minutes old, far
  // from the 60 that the rule asks for, so the first run must leave both unread.
  const sorted = async () => {
    await runJobs('sort-mail', new Date(Date.now() + 10 * 60_000))
    return (await mails()).map(({ is_read }) => is_read)
  }
  expect(await sorted()).toEqual([false, false])
  // At 61 minutes both mails are old enough, but only 'Bowls' fits the subject. Since both now
  // have the same time of arrival, their order is open and the result is sorted before it is
  // compared.
  const hourBefore = new Date(Date.now() - 61 * 60_000).toISOString()
  await backendItself()
    .from('mail_messages')
    .update({ received_at: hourBefore })
    .eq('mailbox_id', own.mailbox_id)
    .throwOnError()
  expect((await sorted()).toSorted()).toEqual([false, true])
  // Marked unread again, it stays so.
  const { data: ids } = await client.from('mail_messages').select('id').eq('mailbox_id', own.mailbox_id).throwOnError()
  await client.rpc('change_mail', { p_ids: ids.map(({ id }) => id), p_changes: { is_read: false } }).throwOnError()
  // The mail still fits the rule in age and subject. That it stays unread shows that a rule on age
  // gets one turn with each mail.
  expect(await sorted()).toEqual([false, false])
})
