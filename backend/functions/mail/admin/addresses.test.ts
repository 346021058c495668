/*
 * Exercises mail administration end to end: mailboxes, groups and further addresses are changed
 * through the `mail-admin` function, messages go in by SMTP or through `mail-send`, and the
 * results are read from the database or from what was sent out. `company` prepares a workspace and
 * returns the helpers for these steps. Random domains, and workspace ids inside the outside
 * addresses, keep one test's mail apart from another's. The order of calls matters, because later
 * expectations count the mail that earlier steps delivered.
 */
import { domainToASCII } from 'node:url'
import { createTransport } from 'nodemailer'
import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam, runJobs, sentTo } from '~/tools/testPeople'

/** A company with a domain, where the owner has a mailbox and the editor reads mail elsewhere. */
async function company(domain = `${crypto.randomUUID()}.example`) {
  const team = await newTeam('owner', 'editor')
  const { workspaceId, people } = team
  // Inserting the domain as verified skips the DNS check that otherwise sets this status.
  await backendItself()
    .from('email_domains')
    .insert({ workspace_id: workspaceId, domain, status: 'verified' })
    .throwOnError()
  // Asks as the owner unless told otherwise. A refusal comes back as a value such as `{ refused:
  // 409 }`, so the tests compare it instead of catching an error.
  const ask = (action: string, data: object, who: 'owner' | 'editor' = 'owner') =>
    callFunction(people[who].client, 'mail-admin', { action, workspaceId, data })
  const personal = { mailboxType: 'personal', emailAddress: `owner@${domain}` }
  const { mailbox } = await ask('create_mailbox', { mailbox: personal })
  // Reads incoming mail only, oldest first, so a copy of something the owner sent from this
  // mailbox does not count.
  const subjects = async () => {
    const mails = people.owner.client.from('mail_messages').select('subject').eq('mailbox_id', mailbox.id)
    const { data } = await mails.eq('is_outbound', false).order('created_at').throwOnError()
    return data.map(({ subject }) => subject)
  }
  // The three recipients differ: the owner has a mailbox at the domain, the editor gets the mail
  // at their own address elsewhere, and the printer does not belong to the workspace.
  const group = {
    name: 'Studio',
    emailAddress: `studio@${domain}`,
    memberIds: [people.owner.userId, people.editor.userId],
    externalMembers: [`printer@${workspaceId}.example`],
  }
  const server = createTransport({ host: '127.0.0.1', port: Number(process.env.MAIL_IN_PORT), ignoreTLS: true })
  // `more` is spread last, so a test can replace the sender or the subject. The promise rejects
  // with the server's `responseCode` when the message is refused.
  const write = (to: string, more: object = {}) =>
    server.sendMail({ from: `Ingrid <ingrid@${workspaceId}.example>`, to, subject: 'Glaze', text: 'Blue?', ...more })
  return { ...team, domain, ask, mailbox, subjects, group, write }
}

it('hands the mail of a group to everyone in it once, and answers people by itself, but no programs', async () => {
  const { workspaceId, people, ask, subjects, group, write } = await company()
  const answering = { ...group, autoReplyEnabled: true, autoReplyMessage: 'We answer by noon' }
  await ask('save_group', { group: answering })
  // A fixed Message-ID makes the two messages below the same mail sent twice. Without it
  // nodemailer would give each its own id.
  const mail = { messageId: `<${crypto.randomUUID()}@nordhem.example>` }
  for (const _ of [1, 2]) await write(group.emailAddress, mail)
  expect(await subjects()).toEqual(['Glaze'])
  // These two are served by outgoing mail, not by a mailbox here. The array of one also fixes the
  // count, so a second copy would fail. The group stands as sender, and Reply-To leads answers
  // back to Ingrid.
  for (const address of [people.editor.email, group.externalMembers[0]!]) {
    const mails = (await sentTo(address)).filter(({ subject }) => subject === 'Glaze')
    expect(mails).toMatchObject([
      {
        headers: {
          from: expect.stringContaining(group.emailAddress),
          'reply-to': expect.stringContaining(`ingrid@${workspaceId}.example`),
        },
      },
    ])
  }
  // Ingrid has now written to the group three times, counting the repeated message, yet exactly
  // one automatic answer is expected.
  await write(group.emailAddress, { subject: 'Again' })
  expect(await sentTo(`ingrid@${workspaceId}.example`)).toMatchObject([
    { subject: 'Re: Glaze', text: 'We answer by noon' },
  ])

  // Mail that a program generated is still delivered, as "Bill" in the last expectation shows, but
  // gets no answer.
  const robot = `robot@${workspaceId}.example`
  await write(group.emailAddress, { from: robot, subject: 'Bill', headers: { 'Auto-Submitted': 'auto-generated' } })
  expect(await sentTo(robot)).toEqual([])
  // An automatic reply is turned away during the SMTP exchange, and so is mail whose `X-Loop`
  // already names the group. Either could otherwise go round in circles.
  const echo = { subject: 'Automatic reply: Glaze', headers: { 'Auto-Submitted': 'auto-replied' } }
  await expect(write(group.emailAddress, echo)).rejects.toMatchObject({ responseCode: 550 })
  const returned = write(group.emailAddress, { headers: { 'X-Loop': group.emailAddress } })
  await expect(returned).rejects.toMatchObject({ responseCode: 550 })
  expect(await subjects()).toEqual(['Glaze', 'Again', 'Bill'])
})

it('answers for somebody who is away, from their first to their last day', async () => {
  const { workspaceId: workspace_id, people, mailbox, domain, write } = await company()
  const { client } = people.owner
  // A UTC calendar day as YYYY-MM-DD, counted from today: `day(-2)` is the day before yesterday.
  // 86,400,000 is the milliseconds of one day.
  const day = (distance: number) => new Date(Date.now() + distance * 86_400_000).toISOString().slice(0, 10)
  // This absence ran from nine days ago to two days ago, so it is over when the first mail
  // arrives.
  const away = {
    workspace_id,
    mailbox_id: mailbox.id,
    message: 'Back on Monday',
    last_day: day(-2),
    first_day: day(-9),
  }
  await client.from('mail_auto_replies').insert(away).throwOnError()
  // The editor's query succeeds but finds no rows: a colleague does not see the owner's absence.
  expect((await people.editor.client.from('mail_auto_replies').select().throwOnError()).data).toEqual([])
  const to = `owner@${domain}`
  await write(to)
  const answers = async () =>
    (await sentTo(`ingrid@${workspace_id}.example`)).map(({ subject, text }) => [subject, text])
  expect(await answers()).toEqual([])
  // Moving the last day to the day after tomorrow makes the same absence include today.
  await client
    .from('mail_auto_replies')
    .update({ last_day: day(2) })
    .eq('mailbox_id', mailbox.id)
    .throwOnError()
  // Three mails arrive during the absence, one of them from a mailing list, and a single answer
  // goes out.
  await write(to, { headers: { 'List-Id': 'news' } })
  for (const _ of [1, 2]) await write(to)
  expect(await answers()).toEqual([['Re: Glaze', 'Back on Monday']])
})

it('takes mail for a group only from those who may write there, and believes nobody by their word', async () => {
  const { workspaceId, people, domain, ask, mailbox, subjects, group, write } = await company()
  await ask('save_group', { group: { ...group, allowedSenders: 'workspace' } })
  await expect(write(group.emailAddress)).rejects.toMatchObject({ responseCode: 550 })
  // The From line claims the owner's address, but a message arriving by SMTP does not prove who
  // wrote it, so it is refused like any outsider's.
  await expect(write(group.emailAddress, { from: `owner@${domain}` })).rejects.toMatchObject({ responseCode: 550 })
  const mail = { workspaceId, to: [group.emailAddress], subject: 'Inside', bodyHtml: '<p>Hi</p>' }
  // Each call gets a fresh `requestId`, so the sends are separate requests.
  const send = (who: typeof people.owner, mailboxId: string) =>
    callFunction(who.client, 'mail-send', { ...mail, mailboxId, requestId: crypto.randomUUID() })
  await send(people.owner, mailbox.id)
  expect(await subjects()).toEqual(['Inside'])
  // The stranger owns another company and uses a mailbox of that company, while `mail.workspaceId`
  // still names the first one. Hence the 403.
  const stranger = await company()
  expect(await send(stranger.people.owner, stranger.mailbox.id)).toEqual({ refused: 403 })
})

it('brings mail to a further address into its mailbox, from here and from outside, and gives no address twice', async () => {
  const { workspaceId, people, domain, ask, mailbox, subjects, group, write } = await company()
  // The capital letter is deliberate: `mailAddress` lowercases the address before it is stored,
  // and the mail below is written to `maya@`.
  const alias = { emailAddress: `Maya@${domain}`, mailboxId: mailbox.id }
  const { alias: added } = await ask('add_alias', { alias })
  await write(`maya@${domain}`, { subject: 'From outside' })
  // The same address is now reached from inside through `mail-send`, which does not pass through
  // the SMTP connection of `write`.
  const mail = { workspaceId, mailboxId: mailbox.id, to: [`maya@${domain}`], subject: 'From here', bodyHtml: '' }
  await callFunction(people.owner.client, 'mail-send', { ...mail, requestId: crypto.randomUUID() })
  expect(await subjects()).toEqual(['From outside', 'From here'])

  // An address has one holder across all kinds: a mailbox cannot take the alias, and a group
  // cannot take the address of a mailbox.
  const personal = { mailboxType: 'personal', emailAddress: `maya@${domain}` }
  expect(await ask('create_mailbox', { mailbox: personal })).toEqual({ refused: 409 })
  expect(await ask('save_group', { group: { ...group, emailAddress: `owner@${domain}` } })).toEqual({ refused: 409 })
  const foreign = { ...alias, emailAddress: 'ceo@bank.example' }
  expect(await ask('add_alias', { alias: foreign })).toEqual({ refused: 400 })
  expect(await ask('add_alias', { alias: { ...alias, emailAddress: `x@${domain}` } }, 'editor')).toEqual({
    refused: 403,
  })
  await ask('remove_alias', { aliasId: added.id })
  await expect(write(`maya@${domain}`)).rejects.toMatchObject({ responseCode: 550 })
})

it('brings what is still written to somebody who left to whoever goes on with their work, and keeps their old mail closed', async () => {
  const { workspaceId, people, domain, ask, mailbox, subjects, write } = await company()
  const { owner, editor } = people
  const address = `editor@${domain}`
  // `userId` makes this the editor's mailbox, although the owner creates it.
  const personal = { mailboxType: 'personal', emailAddress: address, userId: editor.userId }
  const { mailbox: left } = await ask('create_mailbox', { mailbox: personal })
  await write(address, { subject: 'Private' })
  const standing = (values: object) =>
    owner.client.from('memberships').update(values).eq('user_id', editor.userId).throwOnError()
  const unread = async () => (await ask('read_overview', {})).overview.unread
  // Once access has ended, new mail to the editor's address arrives in the owner's mailbox. The
  // old mailbox shows the owner no rows, and the address does not count as unread.
  await standing({ access_ends_at: new Date().toISOString() })
  await write(address, { subject: 'Order' })
  expect(await subjects()).toEqual(['Order'])
  expect((await owner.client.from('mail_messages').select('id').eq('mailbox_id', left.id)).data).toEqual([])
  expect(await unread()).toEqual([])

  // `single()` fails unless there is exactly one row, so this also proves that the end of access
  // left one alias behind.
  const { data: alias } = await owner.client.from('mail_aliases').select('id').single().throwOnError()
  await ask('remove_alias', { aliasId: alias.id })
  // The job does not bring the removed alias back, so the address is now reported as one that
  // nobody reads until an alias is added by hand.
  await runJobs('end-employments')
  expect(await unread()).toEqual([{ email_address: address }])
  await ask('add_alias', { alias: { emailAddress: address, mailboxId: mailbox.id } })
  expect(await unread()).toEqual([])
  // While the old mailbox is switched off, mail to its address is refused, even though an alias
  // for it was added just before.
  await ask('change_mailbox', { change: { mailboxId: left.id, isActive: false } })
  await expect(write(address)).rejects.toMatchObject({ responseCode: 550 })
  await ask('change_mailbox', { change: { mailboxId: left.id, isActive: true } })

  // With access restored, mail reaches the editor's own mailbox again. "Order" is missing from
  // their list because it went to the owner in the meantime.
  await standing({ access_ends_at: null })
  await write(address, { subject: 'Back' })
  const theirs = editor.client.from('mail_messages').select('subject').eq('workspace_id', workspaceId)
  expect((await theirs.order('created_at').throwOnError()).data).toEqual([{ subject: 'Private' }, { subject: 'Back' }])
})

it('brings it to an owner who had no mailbox then, once there is one', async () => {
  const { people, domain, ask, mailbox, write } = await company()
  const { owner, editor } = people
  const address = `editor@${domain}`
  await ask('create_mailbox', { mailbox: { mailboxType: 'personal', emailAddress: address, userId: editor.userId } })
  // Switching off the owner's only mailbox first means there is none to pass the mail on to when
  // the editor leaves. The `office@` mailbox made afterwards has to pick it up.
  await ask('change_mailbox', { change: { mailboxId: mailbox.id, isActive: false } })
  const gone = { access_ends_at: new Date().toISOString() }
  await owner.client.from('memberships').update(gone).eq('user_id', editor.userId).throwOnError()
  const { mailbox: later } = await ask('create_mailbox', {
    mailbox: { mailboxType: 'personal', emailAddress: `office@${domain}` },
  })
  await write(address, { subject: 'Order' })
  const mails = owner.client.from('mail_messages').select('subject').eq('mailbox_id', later.id)
  expect((await mails.throwOnError()).data).toEqual([{ subject: 'Order' }])
})

it('brings mail to a domain with an umlaut', async () => {
  const name = `töpferei-${crypto.randomUUID().slice(0, 8)}.example`
  // The domain is stored in its ASCII form, beginning with `xn--`, while the message is addressed
  // with the umlaut.
  const { write, subjects } = await company(domainToASCII(name))
  await write(`owner@${name}`)
  expect(await subjects()).toEqual(['Glaze'])
})

it('lets a group be changed that is older than the domain of its company', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const ask = (action: string, data?: object) =>
    callFunction(people.owner.client, 'mail-admin', { action, workspaceId, data })
  // This team has no domain of its own yet, so the group takes an address at the first domain
  // offered to it.
  const { mailbox_domains } = await ask('list_mailbox_domains')
  const wanted = { name: 'Studio', emailAddress: `studio@${mailbox_domains[0]}`, memberIds: [people.owner.userId] }
  const { group } = await ask('save_group', { group: wanted })
  const domain = { workspace_id: workspaceId, domain: `${crypto.randomUUID()}.example`, status: 'verified' }
  await backendItself().from('email_domains').insert(domain).throwOnError()
  // Sends the whole group each time, because `groupToSave` requires the name, address and members
  // for a change too.
  const save = (changes: object) => ask('save_group', { group: { ...wanted, id: group.id, ...changes } })
  expect(await save({ name: 'Workshop' })).toMatchObject({ group: { name: 'Workshop' } })
  // The old address may stay, but a new one at the same domain is refused now that the company has
  // its own.
  expect(await save({ emailAddress: `other@${mailbox_domains[0]}` })).toEqual({ refused: 400 })
})
