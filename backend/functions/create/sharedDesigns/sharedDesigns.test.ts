import { beforeAll, expect, it } from 'vitest'
import type { Json } from '~/packages/db/database.types'
import { backendItself, callFunction, newPerson, newTeam, newVisitor, sentTo } from '~/tools/testPeople'

type Client = ReturnType<typeof newVisitor>
let team: Awaited<ReturnType<typeof newTeam<'owner' | 'viewer'>>>

beforeAll(async () => {
  team = await newTeam('owner', 'viewer')
})

type Settings = { who_can_access?: string; default_role?: string; content?: Json }

/** A design with a link, made by its owner as the dialog does it. */
async function share(
  { who_can_access = 'anyone', default_role = 'viewer', content }: Settings = {},
  password?: string,
) {
  const { client } = team.people.owner
  const design = {
    id: crypto.randomUUID(),
    workspace_id: team.workspaceId,
    name: 'Autumn',
    content: content ?? { pages: [] },
  }
  await client.from('workspace_design_projects').insert(design).throwOnError()
  const settings = { p_who_can_access: who_can_access, p_default_role: default_role }
  await client
    .rpc('upsert_design_access_settings', {
      p_design_id: design.id,
      ...settings,
      p_discoverable_via_search: false,
      p_viewers_can_export: false,
    })
    .throwOnError()
  const link = { id: crypto.randomUUID(), workspace_id: team.workspaceId, design_id: design.id }
  await client.from('design_share_links').insert(link).throwOnError()
  const { secret } = await callFunction(client, 'link-address', { kind: 'design', id: link.id, password })
  return { designId: design.id, linkId: link.id, share_token: String(secret) }
}

async function open(share_token: string, password?: string, client: Client = newVisitor()) {
  const { data } = await client.rpc('validate_design_share_link', { p_token: share_token, p_password: password })
  return data as { success: boolean; grant?: string; error?: string; [field: string]: unknown }
}

const anonymous_id = 'browser-of-ingrid-0001'
const comment = (more = {}) => ({ id: crypto.randomUUID(), content: 'Warmer, please', anonymous_id, ...more })

/** Every function that visitors call, with a body that fits. */
const calls: [string, object][] = [
  ['check-design-viewer-access', {}],
  ['resolve-shared-design-assets', {}],
  ['shared-design-feedback', {}],
  ['post-shared-design-engagement', { events: [{ page_id: 'p1', dwell_ms: 4000 }] }],
  ['post-shared-design-signoff', { status: 'approved', anonymous_id }],
  ['post-shared-design-reaction', { page_id: 'p1', emoji: '🔥', isOn: true, anonymous_id }],
  ['post-shared-design-comment', comment()],
]
const answers = async (sent: object, client = newVisitor()) =>
  Promise.all(
    calls.map(async ([name, body]) => (await callFunction(client, name, { ...body, ...sent })).refused ?? 200),
  )

it('opens nothing behind a password without it, also not one request further on', async () => {
  const { share_token, linkId } = await share({}, 'kiln')
  expect(await open(share_token)).toEqual({ success: false, requires_password: true })
  expect(await open(share_token, 'clay')).toMatchObject({ success: false, code: 'wrong_password' })
  const { grant, design, share_link_id } = await open(share_token, 'kiln')
  expect({ design, share_link_id }).toMatchObject({ design: { name: 'Autumn' }, share_link_id: linkId })

  const other = await share({}, 'kiln')
  const foreign = (await open(other.share_token, 'kiln')).grant
  expect(await open(share_token, String(grant))).toMatchObject({ success: true, grant })
  expect(await open(share_token, String(foreign))).toMatchObject({ success: false })
  const [until = '', proof = ''] = String(grant).split('.')
  for (const share_grant of ['x', foreign, `${Number(until) + 1}.${proof}`, `1.${proof}`]) {
    expect(await callFunction(newVisitor(), 'shared-design-feedback', { share_token, share_grant })).toEqual({
      refused: 401,
    })
  }
  expect(await answers({ share_token })).toEqual(calls.map(() => 401))
  expect(await answers({ share_token, share_grant: grant })).toEqual(calls.map(() => 200))

  const { client } = team.people.owner
  await callFunction(client, 'link-address', { kind: 'design', id: linkId, password: 'new glaze' })
  expect(await answers({ share_token, share_grant: grant })).toEqual(calls.map(() => 401))
})

it('takes no more than twenty wrong passwords, and then not even the right one', async () => {
  const { share_token } = await share({}, 'kiln')
  await Promise.all(Array.from({ length: 20 }, () => open(share_token, 'guess')))
  expect(await open(share_token, 'kiln')).toMatchObject({ success: false, code: 'too_many_passwords' })
})

it.each([
  ['switched off', { is_active: false }],
  ['expired', { expires_at: '2020-01-01' }],
])('ends everything with a link that is %s', async (_, change) => {
  const { share_token, linkId } = await share()
  expect(await answers({ share_token })).toEqual(calls.map(() => 200))
  await team.people.owner.client.from('design_share_links').update(change).eq('id', linkId).throwOnError()
  expect(await open(share_token)).toMatchObject({ success: false, code: 'ended' })
  expect(await answers({ share_token })).toEqual(calls.map(() => 404))
})

it('ends a link with its design in the bin', async () => {
  const { share_token, designId } = await share()
  const binned = { trashed_at: new Date().toISOString() }
  await team.people.owner.client.from('workspace_design_projects').update(binned).eq('id', designId).throwOnError()
  expect(await open(share_token)).toMatchObject({ success: false })
})

it('opens a link for invited people to these alone, by account, group or address', async () => {
  const { share_token, designId, linkId } = await share({ who_can_access: 'invited' })
  const [ingrid, stranger] = await Promise.all([newPerson('Ingrid'), newPerson('Eve')])
  expect(await open(share_token)).toMatchObject({ success: false, restricted: true, code: 'invited_only' })
  expect(await open(share_token)).not.toHaveProperty('design')
  const check = (client: Client) => callFunction(client, 'check-design-viewer-access', { share_token })
  const mayMeet = async (client: Client) => (await client.rpc('may_join_design_share', { link: linkId })).data === true
  const { viewer, owner } = team.people
  for (const client of [newVisitor(), stranger.client, ingrid.client, viewer.client]) {
    expect([await check(client), await mayMeet(client)]).toEqual([{ canView: false }, false])
    expect(await callFunction(client, 'resolve-shared-design-assets', { share_token })).toEqual({ refused: 403 })
  }

  const group = { id: crypto.randomUUID(), workspace_id: team.workspaceId, name: 'Studio' }
  await backendItself().from('user_groups').insert(group).throwOnError()
  const member = { workspace_id: team.workspaceId, group_id: group.id, user_id: viewer.userId }
  await backendItself().from('user_group_members').insert(member).throwOnError()
  const grant = { workspace_id: team.workspaceId, design_id: designId, role: 'viewer' }
  await owner.client
    .from('canvas_design_collaborators')
    .insert(
      [
        { ...grant, email: ingrid.email.toUpperCase() },
        { ...grant, group_id: group.id },
      ],
      { defaultToNull: false },
    )
    .throwOnError()
  for (const { client } of [ingrid, viewer, owner]) {
    expect(await check(client)).toMatchObject({ canView: true, design: { name: 'Autumn' } })
    expect(await mayMeet(client)).toBe(true)
  }
  expect(await check(stranger.client)).toEqual({ canView: false })
})

it('lets nobody speak where a design is only to look at', async () => {
  const { share_token } = await share({ default_role: 'reader' })
  expect(await answers({ share_token })).toEqual([200, 200, 200, 200, 403, 403, 403])
})

it('keeps what visitors say once, by link, and tells nobody who they are', async () => {
  const first = await share()
  const second = await share()
  const { share_token } = first
  const guest = newVisitor()
  const size = { page_width: 1920, page_height: 1080 }
  const pinned = comment({ page_id: 'p1', position_x: 20, position_y: 30, ...size, author_name: ' Ingrid ' })
  const post = (body: object) => callFunction(guest, 'post-shared-design-comment', { share_token, ...body })
  await Promise.all([post(pinned), post(pinned)])
  await post(comment({ parent_id: pinned.id }))
  expect(await post(comment({ parent_id: crypto.randomUUID() }))).toEqual({ refused: 404 })
  const elsewhere = { ...comment({ parent_id: pinned.id }), share_token: second.share_token }
  expect(await post(elsewhere)).toEqual({ refused: 404 })
  const react = { share_token, page_id: 'p1', emoji: '🔥', anonymous_id }
  for (const isOn of [true, true, false, true]) {
    await callFunction(guest, 'post-shared-design-reaction', { ...react, isOn })
  }

  const read = (sent: object) => callFunction(guest, 'shared-design-feedback', { share_token, ...sent })
  const { comments, reactions } = await read({})
  expect(comments).toMatchObject([{ author_name: 'Ingrid', position_x: 20, ...size }, { author_name: 'Guest' }])
  expect(JSON.stringify(comments)).not.toContain(anonymous_id)
  expect(reactions).toEqual([{ page_id: 'p1', emoji: '🔥', count: 1, isMine: false }])
  expect(await read({ anonymous_id })).toMatchObject({
    comments: [{ anonymous_id }, {}],
    reactions: [{ isMine: true }],
  })
  expect(await read({ share_token: second.share_token })).toEqual({ comments: [], reactions: [] })
  const { data: news } = await team.people.owner.client
    .from('notifications')
    .select('title, link')
    .eq('type', 'design_comment')
  const thread = `/create/editor?design=${first.designId}&comment=${pinned.id}`
  expect(
    news
      ?.filter(({ link }) => link === thread)
      .map(({ title }) => title)
      .toSorted(),
  ).toEqual(['Guest commented on Autumn', 'Ingrid commented on Autumn'])
})

it('tells in the history of a customer what they said of a design, once they signed in', async () => {
  const { share_token, designId } = await share()
  const [visitor, { client }] = [await newPerson(), team.people.owner]
  const contact = { id: crypto.randomUUID(), workspace_id: team.workspaceId, email: visitor.email }
  await client.from('hub_contacts').insert(contact).throwOnError()
  await callFunction(visitor.client, 'post-shared-design-comment', { share_token, ...comment() })
  const history = client.rpc('record_timeline', { p_kind: 'contact', p_record_id: contact.id })
  expect((await history.eq('activity_type', 'comment')).data).toMatchObject([
    { title: 'Autumn', contact_id: contact.id, metadata: { link: `/create/editor?design=${designId}` } },
  ])
})

it('adds up looking times, and keeps the decisions in the order in which they came', async () => {
  const { share_token, linkId } = await share()
  const look = (dwell_ms: number) => ({ page_id: 'p1', dwell_ms })
  for (const events of [[look(2000), look(500)], [look(1500)], [look(90_000_000)]]) {
    await callFunction(newVisitor(), 'post-shared-design-engagement', { share_token, events })
  }
  const decide = (status: string, note: string) =>
    callFunction(newVisitor(), 'post-shared-design-signoff', { share_token, status, note, anonymous_id })
  await decide('changes_requested', '  Larger type ')
  await decide('approved', '  ')
  const { client } = team.people.owner
  const times = await client
    .from('design_share_engagement')
    .select('dwell_ms')
    .eq('share_link_id', linkId)
    .throwOnError()
  expect(times.data).toEqual([{ dwell_ms: 604_000 }])
  const signoffs = client.from('design_share_signoffs').select('status, note, author_name').eq('share_link_id', linkId)
  expect((await signoffs.order('created_at').throwOnError()).data).toEqual([
    { status: 'changes_requested', note: 'Larger type', author_name: 'Guest' },
    { status: 'approved', note: null, author_name: 'Guest' },
  ])
  const news = client.from('notifications').select('title, message').eq('type', 'design_signoff')
  expect((await news.order('created_at', { ascending: false }).limit(2).throwOnError()).data).toEqual([
    { title: 'Guest approved Autumn', message: null },
    { title: 'Guest asked for changes to Autumn', message: 'Larger type' },
  ])
})

it('signs the files that a design uses, and none that belongs to others', async () => {
  const { owner } = team.people
  const other = await newTeam('owner')
  const store = async (client: Client, folder: string) => {
    const key = `${folder}/${crypto.randomUUID()}.txt`
    const { error } = await client.storage.from('assets').upload(key, new Blob(['glaze'], { type: 'text/plain' }))
    if (error) throw error
    return key
  }
  const used = await store(owner.client, team.workspaceId)
  const unused = await store(owner.client, team.workspaceId)
  const foreign = await store(other.people.owner.client, other.workspaceId)
  const elements = [{ imageStorageKey: used }, { table: [[{ imageStorageKey: foreign }]] }, { text: unused }]
  const { share_token } = await share({ content: { pages: [{ elements }] } })
  const { urls } = await callFunction(newVisitor(), 'resolve-shared-design-assets', { share_token })
  expect(Object.keys(urls)).toEqual([used])
  expect(await (await fetch(urls[used])).text()).toBe('glaze')
})

it('gives the address of a link only to those who may share', async () => {
  const { linkId } = await share()
  const stranger = await newPerson('Eve')
  for (const client of [newVisitor(), stranger.client, team.people.viewer.client]) {
    const answer = await callFunction(client, 'link-address', { kind: 'design', id: linkId, password: 'mine now' })
    expect(answer.refused).toBeGreaterThanOrEqual(401)
  }
})

it('gives access to people, groups and addresses, and mails each of them a link that opens', async () => {
  const { designId: design_id, share_token: ending } = await share({ who_can_access: 'invited' })
  const { owner, viewer } = team.people
  const expires_at = new Date(Date.now() + 3_600_000).toISOString()
  await owner.client.from('design_share_links').update({ expires_at }).eq('design_id', design_id).throwOnError()
  const ingrid = await newPerson('Ingrid')
  const grant = { design_id, role: 'editor', notify: true, message: 'Have a look' }
  const give = (client: Client, request: object) =>
    callFunction(client, 'grant-design-access', { ...grant, ...request })
  expect(await give(viewer.client, { email: 'me@people.example' })).toEqual({ refused: 404 })
  await give(owner.client, { email: ingrid.email.toUpperCase(), role: 'viewer' })
  await give(owner.client, { email: viewer.email, principalUserId: viewer.userId, notify: false })
  await give(owner.client, { email: viewer.email, principalUserId: viewer.userId, role: 'viewer' })
  const news = await viewer.client.from('notifications').select('title, link').eq('type', 'design_shared')
  expect(news.data).toEqual([{ title: 'owner shared “Autumn” with you', link: `/create/editor?design=${design_id}` }])
  const rows = owner.client
    .from('canvas_design_collaborators')
    .select('email, user_id, role')
    .eq('design_id', design_id)
  expect((await rows.order('created_at').throwOnError()).data).toEqual([
    { email: ingrid.email, user_id: null, role: 'viewer' },
    { email: viewer.email, user_id: viewer.userId, role: 'viewer' },
  ])
  const [mail] = await sentTo(ingrid.email)
  expect(mail).toMatchObject({ subject: 'owner shared “Autumn” with you' })
  expect(mail?.text).toMatch(`Have a look\n\nIt opens once you are signed in as ${ingrid.email}.`)
  const share_token = mail?.link.href.split('/p/d/')[1]
  // What was given to somebody for a while is not the way in for those who may stay.
  expect(share_token).not.toBe(ending)
  const access = await callFunction(ingrid.client, 'check-design-viewer-access', { share_token })
  expect(access).toMatchObject({ canView: true })
  await owner.client.from('canvas_design_collaborators').delete().match({ design_id, user_id: viewer.userId })
  const left = await viewer.client.from('notifications').select('title').eq('type', 'design_shared').throwOnError()
  expect(left.data).toEqual([])
})

it('mails a link to those of a group who are still here', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const [design, group] = ['Winter', 'Studio'].map((name) => ({ id: crypto.randomUUID(), workspace_id, name }))
  await owner.client.from('workspace_design_projects').insert(design!).throwOnError()
  await owner.client.from('user_groups').insert(group!).throwOnError()
  const seats = [editor, viewer].map(({ userId }) => ({ workspace_id, group_id: group!.id, user_id: userId }))
  await owner.client.from('user_group_members').insert(seats).throwOnError()
  const left_at = new Date().toISOString()
  await owner.client.from('memberships').update({ left_at }).eq('user_id', editor.userId).throwOnError()
  const grant = { design_id: design!.id, email: '', role: 'viewer', notify: true, principalGroupId: group!.id }
  await owner.client.from('profiles').update({ locale: 'no' }).eq('user_id', owner.userId).throwOnError()
  await callFunction(owner.client, 'grant-design-access', grant)
  // It bears a name in the words of whoever invited them.
  const links = owner.client.from('design_share_links').select('name').eq('design_id', design!.id)
  expect((await links.throwOnError()).data).toEqual([{ name: 'Inviterte personer' }])
  const subjects = async (email: string) => (await sentTo(email)).map(({ subject }) => subject)
  expect(await subjects(viewer.email)).toContainEqual(expect.stringContaining('Winter'))
  expect(await subjects(editor.email)).not.toContainEqual(expect.stringContaining('Winter'))
})
