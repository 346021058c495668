/*
 * Runs the vault's tables and database functions as four signed-in people of one workspace and
 * checks what each of them may see and change. The tests start from newCollection, which lets the
 * editor create, share and fill a collection, then act through a person's own client, so access is
 * decided by the backend and not by the test. Hidden rows show up as empty lists, while refused
 * calls show up as error codes. Keys and ciphertexts are plain words, as the tests only compare
 * them and never decrypt.
 */
import { expect, it } from 'vitest'
import { backendItself, newTeam, type newPerson } from '~/tools/testPeople'

type Someone = Awaited<ReturnType<typeof newPerson>>

/**
 * One person's copy of a collection's key, spread next to user_id and level when sharing. The name
 * is part of it, so copies for different people differ.
 */
const wrappedFor = (name: string) => ({ wrapped_key: `for ${name}`, eph_public_key: 'one-time', iv: name })

/** A collection of the editor with one item, which the viewer may use. The owner and the administrator are outside. */
async function newCollection() {
  const { workspaceId, people } = await newTeam('owner', 'admin', 'editor', 'viewer')
  const { editor, viewer } = people
  const id = crypto.randomUUID()
  const p_key = { ...wrappedFor('editor'), fingerprint: 'AB12' }
  const made = { p_id: id, p_workspace_id: workspaceId, p_name: 'Sales tools', p_key }
  await editor.client.rpc('create_vault_collection', made).throwOnError()
  const p_people = [{ user_id: viewer.userId, level: 'use', ...wrappedFor('viewer'), fingerprint: 'CD34' }]
  await editor.client.rpc('share_vault_collection', { p_collection_id: id, p_key_version: 1, p_people }).throwOnError()
  const item = { id: crypto.randomUUID(), workspace_id: workspaceId, collection_id: id, name: 'Portal' }
  // Must follow the creation of the collection it points to. The iv 'first' matters later:
  // replacing the key names it as the state the item was last seen in.
  await editor.client
    .from('vault_items')
    .insert({ ...item, ciphertext: 'old', iv: 'first' })
    .throwOnError()
  return { workspaceId, people, id, item }
}

/**
 * Neither query filters by collection, so the result is whatever the backend lets this person see.
 * Collections come before items: with access to the shared one this gives 'Sales tools', 'Portal'.
 */
const namesFor = async ({ client }: Someone, p_workspace_id: string) => {
  const { data: items } = await client.from('vault_items').select('name').throwOnError()
  const { data: collections } = await client.rpc('list_vault_collections', { p_workspace_id }).throwOnError()
  return [...collections, ...items].map(({ name }) => name)
}

it('shows a collection to its people alone, whatever others may do in the workspace', async () => {
  const { workspaceId, people, id, item } = await newCollection()
  const { owner, admin, editor, viewer } = people
  for (const one of [editor, viewer]) expect(await namesFor(one, workspaceId)).toEqual(['Sales tools', 'Portal'])
  // Reading gives the owner and the administrator empty lists without an error, but sharing must
  // fail with 42501, PostgreSQL's code for insufficient privilege. Otherwise an owner could let
  // themselves in with a key entry of their own.
  for (const { client } of [owner, admin]) {
    for (const table of ['vault_collections', 'vault_collection_keys', 'vault_items', 'vault_audit_log'] as const) {
      expect((await client.from(table).select('id').throwOnError()).data).toEqual([])
    }
    const about = { p_workspace_id: workspaceId }
    expect((await client.rpc('list_vault_people', about).throwOnError()).data).toEqual([])
    const p_people = [{ user_id: owner.userId, level: 'manage', ...wrappedFor('owner') }]
    const { error } = await client.rpc('share_vault_collection', { p_collection_id: id, p_key_version: 1, p_people })
    expect(error?.code).toBe('42501')
  }
  const event = { workspace_id: workspaceId, collection_id: id, item_id: item.id, action: 'copied' }
  // The viewer claims to be the editor, yet the entry must come back under the viewer's id: the
  // actor is not taken from the client. The exact match also means that the setup itself left no
  // entries the editor can read.
  await viewer.client
    .from('vault_audit_log')
    .insert({ ...event, actor_id: editor.userId })
    .throwOnError()
  const { data: log } = await editor.client.from('vault_audit_log').select('actor_id').throwOnError()
  expect(log).toEqual([{ actor_id: viewer.userId }])
  expect((await viewer.client.from('vault_audit_log').select('actor_id').throwOnError()).data).toEqual([])
})

it('tells people what is shared with them, and those who can let them in that they wait', async () => {
  const { workspaceId, people, id } = await newCollection()
  const { editor, viewer, admin } = people
  const news = async ({ client }: Someone) => {
    // Strips the person's name, which differs between runs, up to the verb: “Somebody shared
    // “Sales tools” with you” becomes “shared “Sales tools” with you”.
    const found = client.from('notifications').select('title').like('type', 'vault_%').order('created_at')
    return (await found.throwOnError()).data.map(({ title }) => title.replace(/^.* (shared|is waiting)/, '$1'))
  }
  // Shared without a wrapped key, as the administrator has no vault keys yet to wrap one for. They
  // count as waiting until somebody who can open the collection supplies it.
  const p_people = [{ user_id: admin.userId, level: 'use' }]
  await editor.client.rpc('share_vault_collection', { p_collection_id: id, p_key_version: 1, p_people }).throwOnError()
  const vault = { public_key: 'public', private_key_enc: 'closed', kdf: {}, fingerprint: 'EF56' }
  await admin.client
    .from('vault_user_keys')
    .insert({ ...vault, workspace_id: workspaceId })
    .throwOnError()
  expect(await news(admin)).toEqual(['shared “Sales tools” with you'])
  expect(await news(viewer)).toEqual(['shared “Sales tools” with you'])
  expect(await news(editor)).toEqual(['is waiting to be let into Sales tools'])
  // Sharing again with the same person, now with a wrapped key, completes the earlier entry, and
  // the editor's notice that somebody waits goes away.
  const letIn = [{ user_id: admin.userId, level: 'use', ...wrappedFor('admin') }]
  const share = { p_collection_id: id, p_key_version: 1, p_people: letIn }
  await editor.client.rpc('share_vault_collection', share).throwOnError()
  expect(await news(editor)).toEqual([])
  await editor.client.from('vault_collections').delete().eq('id', id).throwOnError()
  expect(await news(viewer)).toEqual([])
})

it('gives a collection a new key all at once, and takes nothing more that has the former one', async () => {
  const { workspaceId, people, id, item } = await newCollection()
  const { editor, viewer } = people
  // A complete replacement: each item encrypted again with the iv it had before in 'was', and each
  // person with access either given a new wrapped key or listed as removed. The version is the one
  // being replaced.
  const change = {
    p_collection_id: id,
    p_key_version: 1,
    p_items: [{ id: item.id, was: 'first', ciphertext: 'new', iv: 'second' }],
    p_keys: [{ user_id: editor.userId, ...wrappedFor('editor again') }],
    p_removed: [viewer.userId],
  }
  const replace = (client: Someone['client'], changes: object = {}) =>
    client.rpc('replace_collection_key', { ...change, ...changes })
  expect((await replace(viewer.client)).error?.code).toBe('42501')
  // Each case breaks one condition: an item whose iv is no longer 'first', an item left out, a
  // viewer neither given a key nor removed, and a version that isn't the current 1.
  const changedMeanwhile = [
    { p_items: [{ ...change.p_items[0], was: 'another' }] },
    { p_items: [] },
    { p_removed: [] },
    { p_key_version: 2 },
  ]
  for (const meanwhile of changedMeanwhile) {
    expect((await replace(editor.client, meanwhile)).error?.code).toBe('PT409')
  }
  // The refused calls must have changed nothing, so the viewer still sees the collection and its
  // item.
  expect(await namesFor(viewer, workspaceId)).toHaveLength(2)

  expect((await replace(editor.client).throwOnError()).data).toBe(2)
  expect(await namesFor(viewer, workspaceId)).toEqual([])
  const { data } = await editor.client.from('vault_items').select('ciphertext, iv, key_version').throwOnError()
  expect(data).toEqual([{ ciphertext: 'new', iv: 'second', key_version: 2 }])
  // Encrypted with the key of version 1 while the collection is at 2. If it were accepted, those
  // holding only the new key could not open it.
  const late = { ...item, id: crypto.randomUUID(), ciphertext: 'old', iv: 'third', key_version: 1 }
  expect((await editor.client.from('vault_items').insert(late)).error?.code).toBe('PT409')
  // What needs no key goes on.
  await editor.client.from('vault_items').update({ is_favorite: true }).eq('id', item.id).throwOnError()
})

it('closes collections to whoever leaves, also when they come back, and leaves nobody without somebody who can share', async () => {
  const { workspaceId, people, id } = await newCollection()
  const { editor, viewer } = people
  const own = { p_id: crypto.randomUUID(), p_workspace_id: workspaceId, p_name: 'Alone', p_key: wrappedFor('editor') }
  await editor.client.rpc('create_vault_collection', own).throwOnError()
  const mayManage = async () => {
    const about = { p_workspace_id: workspaceId }
    // The viewer is in one collection only, so the first row is 'Sales tools'. An empty list gives
    // undefined, which fails both checks.
    return (await viewer.client.rpc('list_vault_collections', about).throwOnError()).data[0]?.may_manage
  }
  expect(await mayManage()).toBe(false)
  const change = (left_at: string | null) =>
    backendItself().from('memberships').update({ left_at }).eq('user_id', editor.userId).throwOnError()
  await change(new Date().toISOString())
  expect(await namesFor(editor, workspaceId)).toEqual([])
  // With the editor gone, the viewer is the only one left and may manage, though shared in with
  // 'use'.
  expect(await mayManage()).toBe(true)
  const expectOutside = async () => {
    const { data } = await viewer.client.rpc('list_vault_people', { p_workspace_id: workspaceId }).throwOnError()
    // toMatchObject also compares the length of the list, so exactly two people are expected. It
    // runs again after the return, as coming back alone must not restore access.
    expect(data).toMatchObject([{ user_id: editor.userId, is_here: false }, { is_here: true }])
  }
  await expectOutside()

  await change(null)
  await expectOutside()
  // Nobody could let them into their own again.
  expect(await namesFor(editor, workspaceId)).toEqual(['Alone'])
  // Works only because the viewer was raised to manage when the editor left.
  const p_people = [{ user_id: editor.userId, level: 'use', ...wrappedFor('editor') }]
  await viewer.client.rpc('share_vault_collection', { p_collection_id: id, p_key_version: 1, p_people }).throwOnError()
  expect(await namesFor(editor, workspaceId)).toEqual(['Alone', 'Sales tools', 'Portal'])
})

it('lets a person start anew: what colleagues can open waits for them, and what nobody can open is gone', async () => {
  const { workspaceId, people } = await newCollection()
  const { client, userId } = people.editor
  const keys = { public_key: 'old', private_key_enc: 'x', kdf: {}, fingerprint: 'AB12' }
  await client
    .from('vault_user_keys')
    .insert({ ...keys, workspace_id: workspaceId })
    .throwOnError()
  const own = { p_id: crypto.randomUUID(), p_workspace_id: workspaceId, p_name: 'Alone', p_key: wrappedFor('editor') }
  await client.rpc('create_vault_collection', own).throwOnError()
  // Only the public key and the fingerprint differ from the former keys.
  const anew = { p_workspace_id: workspaceId, p_keys: { ...keys, public_key: 'new', fingerprint: 'EF56' } }
  await client.rpc('start_vault_anew', anew).throwOnError()
  const { data } = await client.rpc('list_vault_collections', { p_workspace_id: workspaceId }).throwOnError()
  // 'Sales tools' stays listed because the viewer can still open it and share it again. 'Alone'
  // had no one but the editor, and an extra row would fail this match.
  expect(data).toMatchObject([{ name: 'Sales tools', wrapped_key: '' }])
  const shown = people.viewer.client.from('vault_public_keys').select('user_id, public_key')
  // A single row shows that the new public key took the place of the old one instead of joining
  // it.
  expect((await shown.throwOnError()).data).toEqual([{ user_id: userId, public_key: 'new' }])
})
