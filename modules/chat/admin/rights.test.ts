/*
 * Tries out against the real backend what the table of rights claims, signed in as four people
 * with one role each. For every right, the matching entry of attempts is run by each person on a
 * fresh channel, and the roles that got through are compared with those in the table. A second
 * test reads back the audit log. All tests share the one team made at the top, so a change to its
 * default channel outlasts the attempt that made it.
 */
import { expect, it } from 'vitest'
import { newTeam } from '~/tools/testPeople'
import { chatRights, type ChatRole } from './rights'

const { workspaceId: workspace_id, people } = await newTeam('owner', 'admin', 'editor', 'viewer')
const { owner, admin, editor, viewer } = people
type Person = typeof owner
/** The editor leads each channel, and all others are in it. */
const roles: Record<ChatRole, Person> = { owner, admin, lead: editor, member: viewer }

/**
 * The editor makes the channel and leads it for that reason, which is why the default members
 * leave the editor out.
 */
async function newChannel(members = [owner, admin, viewer]) {
  const p_member_ids = members.map(({ userId }) => userId)
  const asked = { p_workspace_id: workspace_id, p_name: crypto.randomUUID(), p_type: 'public', p_member_ids }
  return (await editor.client.rpc('create_chat_channel', asked).throwOnError()).data
}

type Answer = PromiseLike<{ data: unknown; error: unknown }>
/** Each on a channel that nobody has touched; an error, or no row, is a "no". */
const attempts: Record<string, (person: Person, channel: string) => Answer | Promise<Answer>> = {
  create: ({ client }) =>
    client.rpc('create_chat_channel', { p_workspace_id: workspace_id, p_name: crypto.randomUUID() }),
  // Needs somebody who isn't in the channel yet, so it makes its own instead of using the one
  // passed in. The owner adds the admin, and everybody else adds the owner.
  add: async (person) => {
    const absent = person === owner ? admin : owner
    const channel_id = await newChannel([owner, admin, viewer].filter((one) => one !== absent))
    const row = { workspace_id, channel_id, user_id: absent.userId }
    return person.client.from('chat_channel_members').insert(row).select()
  },
  // The one removed is always somebody else, as leaving a channel oneself is another matter than
  // removing others.
  remove: ({ client }, channel) => {
    const other = client === owner.client ? admin : owner
    const row = { channel_id: channel, user_id: other.userId }
    return client.from('chat_channel_members').delete().match(row).select()
  },
  // An update that row-level rules filter out ends without an error and merely touches nothing.
  // select() returns the touched rows, so that an empty list can count as a "no".
  rename: ({ client }, channel) =>
    client.from('chat_channels').update({ name: crypto.randomUUID(), topic: 'Glazes' }).eq('id', channel).select(),
  // The answer of the function isn't judged by its rows: data is given one entry in any case,
  // which leaves the decision to error alone.
  pin: async ({ client }, channel) => {
    const p_message_id = await write(channel)
    const { error } = await client.rpc('chat_set_message_pin', { p_message_id, p_pinned: true })
    return Promise.resolve({ data: [error], error })
  },
  archive: ({ client }, channel) =>
    client.from('chat_channels').update({ is_archived: true }).eq('id', channel).select(),
  delete: ({ client }, channel) => client.from('chat_channels').delete().eq('id', channel).select(),
  general: ({ client }) =>
    client.from('chat_channels').update({ is_archived: true }).eq('is_default', true).eq('is_archived', false).select(),
  // The message comes from the admin if the owner tries, and from the owner otherwise, so nobody
  // is tested on their own words.
  reword: async ({ client }, channel) => {
    const message = await write(channel, client === owner.client ? admin : owner)
    return client.from('chat_messages').update({ content: 'Changed' }).eq('id', message).select()
  },
}

async function write(channel_id: string, { client, userId }: Person = editor) {
  const row = { workspace_id, channel_id, user_id: userId, content: 'Cone 6' }
  return (await client.from('chat_messages').insert(row).select('id').single().throwOnError()).data.id
}

it.each(chatRights)('lets those do it whom the table of rights names: $id', async ({ id, roles: allowed }) => {
  const may: string[] = []
  // The owner last, who alone can put #general away.
  for (const [role, person] of Object.entries(roles).reverse()) {
    const { data, error } = await attempts[id]!(person, await newChannel())
    // unshift undoes the reversed order of the loop. For 'remove', lead, admin and owner succeed
    // in turn, which gives owner, admin, lead, as the table has it.
    if (!error && (!Array.isArray(data) || data.length > 0)) may.unshift(role)
  }
  expect(may).toEqual(allowed)
})

it('writes down who archived, restored and deleted which channel, for administrators and those who are in it', async () => {
  const [kept, gone] = [await newChannel([admin, viewer]), await newChannel([admin])]
  const set = (is_archived: boolean) => admin.client.from('chat_channels').update({ is_archived }).eq('id', kept)
  await set(true).throwOnError()
  // Archiving what is archived already must leave no second entry: the log below expects one
  // 'channel.archived' for the two calls.
  await set(true).throwOnError()
  await set(false).throwOnError()
  await admin.client.from('chat_channels').delete().eq('id', gone).throwOnError()
  const logOf = async ({ client }: Person) => {
    const asked = { p_workspace_id: workspace_id, p_categories: ['chat'] }
    const { data } = await client.rpc('get_unified_audit_log', asked).throwOnError()
    return data
      .filter(({ entity_id }) => entity_id === kept || entity_id === gone)
      .map(({ event_type, actor_id }) => [event_type, actor_id === admin.userId])
  }
  const ofKept = [
    ['channel.unarchived', true],
    ['channel.archived', true],
  ]
  // The newest entry comes first. The owner is in neither channel and sees both as an
  // administrator, whereas the viewer was just in the kept one and must not learn of the deletion.
  expect(await logOf(owner)).toEqual([['channel.deleted', true], ...ofKept])
  expect(await logOf(viewer)).toEqual(ofKept)
})
