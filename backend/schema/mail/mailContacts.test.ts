/*
 * Checks, on a real backend, who finds which recipient when writing a mail and how contacts come
 * into being. Each test starts from `teamWithContacts`, which makes a workspace of its own and
 * hands back helpers that act as one named member. Contacts are written and searched through the
 * clients of the members, so the access rules of the database take part in each answer. Mailboxes
 * and sent mails are put in by the backend client, before the search that depends on them.
 */
import { expect, it } from 'vitest'
import { backendItself, callFunction, newTeam } from '~/tools/testPeople'

/** A team in which the owner has contacts of their own. */
async function teamWithContacts() {
  const team = await newTeam('owner', 'editor')
  const { workspaceId: workspace_id, people } = team
  // A random part in the addresses and in the group name lets a search such as `fair ${key}` meet
  // rows of this run only.
  const key = crypto.randomUUID().slice(0, 8)
  const address = (name: string) => `${name}-${key}@nordhem.example`
  // `ignoreDuplicates` leaves an existing row as it is, and the select returns just the rows that
  // were new. The rows carry no `created_by` although the conflict target names it, so the
  // database has to fill it in.
  const add = (who: keyof typeof people, rows: { email: string; name?: string; groups?: string[] }[]) =>
    people[who].client
      .from('mail_contacts')
      .upsert(
        rows.map((row) => ({ ...row, workspace_id })),
        { onConflict: 'workspace_id,created_by,email', ignoreDuplicates: true },
      )
      .select('id, email')
      .throwOnError()
  // Throws on an error, so that a failed call cannot pass for an empty list.
  const find = async (who: keyof typeof people, text: string) => {
    const asked = { p_workspace_id: workspace_id, p_text: text }
    return (await people[who].client.rpc('find_recipients', asked).throwOnError()).data
  }
  return { ...team, address, add, find, key }
}

it('keeps a contact to its owner until it is shared, and lets nobody else change it', async () => {
  const { people, address, add, find } = await teamWithContacts()
  const { data } = await add('owner', [{ email: address('Ingrid'), name: 'Ingrid Solberg' }])
  const id = data[0]!.id
  expect(await find('editor', 'ingrid')).toEqual([])
  await people.owner.client.from('mail_contacts').update({ is_private: false }).eq('id', id).throwOnError()
  // The address went in with a capital letter and has to come back in lower case.
  expect(await find('editor', 'ingrid')).toMatchObject([{ email: address('ingrid'), name: 'Ingrid Solberg' }])
  // An update that row security filters out is no error, it just touches no row. The proof is
  // therefore the empty selection.
  const theirs = people.editor.client.from('mail_contacts').update({ name: 'Mine' }).eq('id', id)
  expect((await theirs.select('id')).data).toEqual([])
})

it('offers each address once, whoever was written to last first, and a group with its people', async () => {
  const { workspaceId: workspace_id, people, address, add, find, key } = await teamWithContacts()
  const { client, userId: user_id } = people.owner
  await add('owner', [
    { email: address('inga'), name: 'Inga Berg', groups: [`Fair ${key}`] },
    { email: address('ingrid'), groups: [`Fair ${key}`] },
  ])
  // Ingrid's mail contact has no name, and this one has the same address with a capital letter.
  // Merged into one offer, the name has to come from here.
  await client
    .from('hub_contacts')
    .insert([{ workspace_id, first_name: 'Ingrid', last_name: 'Solberg', email: address('Ingrid') }])
    .throwOnError()
  const mailbox = { id: crypto.randomUUID(), workspace_id, email_address: `${key}@kiln.example`, user_id }
  await backendItself().from('mail_mailboxes').insert(mailbox).throwOnError()
  // Only Ingrid has been written to, so she must come before Inga, who would be first by the
  // alphabet.
  const sent = { folder: 'sent', is_outbound: true, to_addresses: [{ email: address('ingrid') }] }
  await backendItself()
    .from('mail_messages')
    .insert({ ...sent, workspace_id, mailbox_id: mailbox.id })
    .throwOnError()
  expect((await find('owner', 'ing')).map(({ name }) => name)).toEqual(['Ingrid Solberg', 'Inga Berg'])
  const [group] = await find('owner', `fair ${key}`)
  expect(group?.members?.toSorted()).toEqual([address('inga'), address('ingrid')])
})

it('offers a colleague once, where they read mail, however they are found', async () => {
  const { workspaceId: workspace_id, people, add, find, key } = await teamWithContacts()
  const { email, userId: user_id } = people.editor
  expect(await find('owner', 'edit')).toMatchObject([{ email, name: 'editor' }])
  // From here on the colleague is known by an account, by a contact named Edith and by a mailbox.
  // Each of the three searches below must still give one row, with the address of the mailbox.
  await add('owner', [{ email, name: 'Edith' }])
  const email_address = `edith-${key}@kiln.example`
  await backendItself().from('mail_mailboxes').insert({ workspace_id, email_address, user_id }).throwOnError()
  for (const text of ['edi', email, email_address]) {
    expect((await find('owner', text)).map((one) => one.email)).toEqual([email_address])
  }
})

it('adds the people that somebody writes to, if they want it, and learns their names later', async () => {
  const { workspaceId, people, address, add } = await teamWithContacts()
  const { client, userId: user_id } = people.owner
  const mailboxId = crypto.randomUUID()
  await backendItself()
    .from('mail_mailboxes')
    .insert({ id: mailboxId, workspace_id: workspaceId, email_address: `${mailboxId}@kiln.example`, user_id })
    .throwOnError()
  // The mailbox writes to itself as well. Its own address is missing from the contacts expected
  // below, so it must not become one.
  const write = (to: string) => {
    const mail = { workspaceId, mailboxId, to: [to, `${mailboxId}@kiln.example`], subject: 'Cobalt', bodyHtml: 'Hi' }
    return callFunction(client, 'mail-send', { ...mail, requestId: crypto.randomUUID() })
  }
  const contacts = async () =>
    (await client.from('mail_contacts').select('id, name, email, source').eq('workspace_id', workspaceId)).data
  // No preferences are stored yet, and without them nothing may be added.
  await write(address('before'))
  expect(await contacts()).toEqual([])
  await client
    .from('mail_user_prefs')
    .insert({ workspace_id: workspaceId, user_id, auto_add_contacts: true })
    .throwOnError()
  // Two spellings of one address have to end in a single contact, in lower case and still without
  // a name.
  await write(address('Ingrid'))
  await write(address('ingrid'))
  expect(await contacts()).toMatchObject([{ name: '', email: address('ingrid'), source: 'sent' }])

  // A file with somebody who is there brings only the others.
  expect(
    (await add('owner', [{ email: address('INGRID') }, { email: address('tor'), name: 'Tor' }])).data,
  ).toHaveLength(1)
  // Both contacts are offered the same name, but only the empty one may take it: '' becomes 'From
  // mail', while 'Tor' stays.
  const changes = (await contacts())?.map(({ id }) => ({ id, name: 'From mail' }))
  await client.rpc('enrich_mail_contacts', { p_changes: changes ?? [] }).throwOnError()
  expect((await contacts())?.map(({ name }) => name).toSorted()).toEqual(['From mail', 'Tor'])
})
