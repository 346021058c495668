/*
 * Plays calls to a ring group against a running test backend, from the caller's side, the
 * colleagues' side and the side of a telephone outside. newGroup makes a fresh team, number and
 * group, saves the group, leads the number to it and only then lets a customer call, because the
 * rings are planned when a call arrives. Each test then acts on that one call through the helpers
 * it gets back and reads the row of the call to see what became of it.
 */
import { expect, it } from 'vitest'
import { backendItself, newTeam, runJobs } from '~/tools/testPeople'

type Person = Awaited<ReturnType<typeof newTeam>>['people'][string]

/**
 * A refusal comes back as { refused: status } instead of being thrown, so tests can compare it
 * like any other answer. Without a pass no authorization header is sent at all.
 */
async function ask(name: string, body: object, pass?: string) {
  const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/${name}`, {
    method: 'POST',
    headers: { ...(pass && { authorization: `Bearer ${pass}` }), apikey: 'sb_publishable_local' },
    body: JSON.stringify(body),
  })
  return answer.ok ? answer.json() : { refused: answer.status }
}
/**
 * Padding keeps the length fixed: 42 becomes +447730000042. Random digits keep the calls and texts
 * of one test apart from those of another.
 */
const newNumber = () => `+44773${String(Math.floor(Math.random() * 1e7)).padStart(7, '0')}`

/** A number without an owner that rings with two of three colleagues, and at a number outside. */
async function newGroup(strategy: string) {
  const { workspaceId, people } = await newTeam('owner', 'admin', 'editor')
  const [to, customer, id] = [newNumber(), newNumber(), crypto.randomUUID()]
  await backendItself()
    .from('user_phone_numbers')
    .insert({ workspace_id: workspaceId, phone_number: to })
    .throwOnError()
  const { client } = people.owner
  // The fallback is the dialled number itself. readRoute sees that it leads back and plans as for
  // voicemail, so no forwarded ring follows the members.
  const p_group = {
    id,
    workspace_id: workspaceId,
    name: 'Shop',
    strategy,
    ring_seconds: 20,
    // It would ring for ever.
    fallback_mode: 'forward',
    fallback_forward_to: to,
  }
  const outside = newNumber()
  // Tests with the strategy 'order' count on this sequence. With 20 seconds each, the admin rings
  // from 0 to 20, the editor to 40 and the number outside to 60. The owner is left out on purpose,
  // as the stranger to the group.
  const p_members = [
    { member_user_id: people.admin.userId },
    { member_user_id: people.editor.userId },
    { member_e164: outside, notify_sms: true },
  ]
  await client.rpc('save_ring_group', { p_group, p_members }).throwOnError()
  await client.from('phone_numbers').update({ route_ring_group_id: id }).eq('phone_number', to).throwOnError()
  const { callId } = await ask('local-telephone', { action: 'call', number: customer, to })
  const as = (person: Person, action: string) => ask('telecom-call', { action, callId }, person.session.access_token)
  const read = async () =>
    (await client.from('hub_communication_logs').select().eq('id', callId).single().throwOnError()).data
  // No pass goes along here: the number says who acts.
  const telephone = (number: string, action: string) => ask('local-telephone', { action, number, callId })
  return { people, as, read, p_group, p_members, outside, customer, telephone }
}

it('writes nothing over what a colleague has changed in a group meanwhile', async () => {
  const { people, p_group, p_members } = await newGroup('all')
  const groups = () => people.owner.client.from('phone_ring_groups').select('name, updated_at').eq('id', p_group.id)
  const { updated_at } = (await groups().single().throwOnError()).data
  // Both saves carry the updated_at read before either of them. The first one goes through, so the
  // second comes with a time that is out of date and is refused.
  const save = (person: Person, name: string) =>
    person.client.rpc('save_ring_group', { p_group: { ...p_group, name, updated_at }, p_members })
  expect((await save(people.admin, 'Studio')).error).toBeNull()
  expect((await save(people.owner, 'Kiln')).error?.code).toBe('23514')
  expect((await groups().throwOnError()).data).toMatchObject([{ name: 'Studio' }])
})

it('lets one of a group take a call, which is theirs from then on', async () => {
  const { people, as, read } = await newGroup('all')
  expect(await read()).toMatchObject({ status: 'ringing', created_by: null })
  expect(await as(people.owner, 'answer')).toEqual({ refused: 409 })
  // Both answer at the same moment, and exactly one may win. Which one is open, so the taker is
  // worked out from the refusals below.
  const both = await Promise.all([as(people.admin, 'answer'), as(people.editor, 'answer')])
  expect(both.filter(({ refused }) => refused === 409)).toHaveLength(1)
  const taker = both[0].refused ? people.editor : people.admin
  const other = both[0].refused ? people.admin : people.editor
  // The loser's decline comes after the call was taken and must not end it.
  await as(other, 'decline')
  expect(await read()).toMatchObject({ status: 'in-progress', created_by: taker.userId })
})

it('goes on ringing with the others when one declines, and tells no stranger to the group', async () => {
  const { people, as, read, p_group, p_members, outside, telephone } = await newGroup('order')
  // The owner has no ring in this call, so declining changes nothing for the others.
  await as(people.owner, 'decline')
  await as(people.admin, 'decline')
  expect(await read()).toMatchObject({ status: 'ringing' })
  // When the admin declines at second 0, withoutRing moves the rest forward by 20: the editor
  // rings from 0 to 20, the number outside from 20 to 40. It therefore hears nothing until the
  // editor declines too.
  expect(await telephone(outside, 'line')).toMatchObject({ line: null })
  await as(people.editor, 'decline')
  expect(await telephone(outside, 'line')).toMatchObject({ line: { isIncoming: true, status: 'ringing' } })
  await telephone(outside, 'decline')
  expect(await read()).toMatchObject({ status: 'declined' })
  // An editor may take calls of the group but not change it: 42501 is how Postgres reports a
  // missing privilege.
  expect((await people.editor.client.rpc('save_ring_group', { p_group, p_members })).error?.code).toBe('42501')
})

it('counts as missed for those who let it ring before the last one declines', async () => {
  const { people, read, outside, telephone } = await newGroup('order')
  const { id } = await read()
  // A ring until second 0 is over at once, which saves waiting for two turns to pass. Only the
  // number outside still rings.
  const over = [people.admin, people.editor].map(({ userId }) => ({ user: userId, from: 0, until: 0 }))
  const rings = [...over, { number: outside, from: 0, until: 60 }]
  await backendItself().from('hub_communication_logs').update({ rings }).eq('id', id).throwOnError()
  await telephone(outside, 'decline')
  expect(await read()).toMatchObject({ status: 'no_answer' })
  for (const { client } of [people.admin, people.editor]) {
    const { data } = await client.from('notifications').select('type').eq('type', 'missed_call').throwOnError()
    expect(data).toHaveLength(1)
  }
})

it('puts callers through to a number outside, which alone may then hang up', async () => {
  const { read, outside, customer, telephone } = await newGroup('all')
  expect(await telephone(newNumber(), 'answer')).toEqual({ refused: 409 })
  await telephone(outside, 'answer')
  expect(await read()).toMatchObject({ status: 'in-progress', answered_number: outside, created_by: null })
  // The same call seen from its two ends: incoming for the number outside, outgoing for the
  // customer, each with a different session on the other side.
  const [own, other] = [await telephone(outside, 'line'), await telephone(customer, 'line')]
  expect([own.line.isIncoming, other.line.isIncoming]).toEqual([true, false])
  expect(own.line.otherSession).toEqual(expect.any(String))
  expect(other.line.otherSession).not.toBe(own.line.otherSession)
  await telephone(newNumber(), 'hang-up')
  expect(await read()).toMatchObject({ status: 'in-progress' })
  await telephone(outside, 'hang-up')
  expect(await read()).toMatchObject({ status: 'completed' })
})

it('tells those by text whom the group missed who have asked for it', async () => {
  const { outside, customer, telephone } = await newGroup('all')
  // The customer gives up before anybody answers. The jobs then run in this order, as a text has
  // to exist before it can be handed over.
  await telephone(customer, 'hang-up')
  await runJobs('text-missed-call')
  await runJobs('hand-over-text')
  // The number has to be encoded, since a bare plus sign in a query is read as a space.
  const address = `${process.env.OUTSIDE_ADDRESS}/texts.example/messages?to=${encodeURIComponent(outside)}`
  expect(await (await fetch(address)).json()).toEqual([`Missed call from ${customer}`])
})
