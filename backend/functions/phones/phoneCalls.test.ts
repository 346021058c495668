/*
 * Tests whole phone calls between a member's browser and a telephone outside, both played by plain
 * requests. Most tests start from newPhones, which gives a team, the owner's number, a customer's
 * number and a call id that the test can follow. Members act with their access token, a running
 * call is steered with the token of its seat, and the customer acts through the local telephone.
 * Where time matters, rows are moved into the past and the watching job is run, so no test has to
 * wait.
 */
import { expect, it } from 'vitest'
import { backendItself, newTeam, runJobs } from '~/tools/testPeople'

type Person = Awaited<ReturnType<typeof newTeam>>['people'][string]

/** Without a proxy in between: telephones work only at the machine itself. */
async function ask(name: string, body: object | Blob, pass?: string) {
  const answer = await fetch(`${process.env.TEST_BACKEND}/functions/v1/${name}`, {
    method: 'POST',
    headers: { ...(pass && { authorization: `Bearer ${pass}` }), apikey: 'sb_publishable_local' },
    body: body instanceof Blob ? body : JSON.stringify(body),
  })
  return answer.ok ? answer.json() : { refused: answer.status }
}

/**
 * The counter starts at a random place and goes up by one, so numbers within a run differ from
 * each other, while two runs rarely meet. A count of 42 gives +447700000042.
 */
let last = Math.floor(Math.random() * 1e6)
const newNumber = () => `+44770${String(++last).padStart(7, '0')}`

/**
 * Only the owner gets a number. The editor is in the team without one, which several tests use to
 * show what such a member may not do.
 */
async function newPhones() {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  const own = newNumber()
  const number = { workspace_id: workspaceId, phone_number: own, country_code: 'GB', assigned_to: people.owner.userId }
  await backendItself().from('user_phone_numbers').insert(number).throwOnError()
  const customer = newNumber()
  const callId = crypto.randomUUID()
  const as = (person: Person, body: object) => ask('telecom-call', body, person.session.access_token)
  // Reads with the owner's rights; without an id it takes the call that call() begins.
  const read = async (id = callId) => {
    const found = people.owner.client.from('hub_communication_logs').select().eq('id', id)
    return (await found.single().throwOnError()).data
  }
  return {
    workspaceId,
    people,
    own,
    customer,
    callId,
    as,
    read,
    // The customer is dialled as people at home would write it, +447700000042 as 07700000042, so
    // the server has to turn it back into the full form with the help of the country.
    call: () =>
      as(people.owner, { action: 'call', callId, workspaceId, to: customer.replace('+44', '0'), country: 'UK' }),
    telephone: (body: object) => ask('local-telephone', { number: customer, ...body }),
  }
}

it('rings at the other end, passes keys on, and alone writes how long it took', async () => {
  const { people, customer, callId, call, telephone, as, read } = await newPhones()
  const { begun } = await call()
  expect(begun).toMatchObject({ number: customer, status: 'ringing' })
  // The same call id a second time, while the first call still rings, is refused and does not
  // start another call.
  expect(await call()).toEqual({ refused: 409 })
  const { line } = await telephone({ action: 'line' })
  expect(line).toMatchObject({ callId, isIncoming: true, status: 'ringing', company: 'Test kiln' })
  // A number that was not called cannot pick up, even if it knows the call id.
  expect(await ask('local-telephone', { action: 'answer', number: newNumber(), callId })).toEqual({ refused: 409 })
  await telephone({ action: 'answer', callId })
  const { token } = begun.seat
  // Another team rings the customer during the call and finds the line busy. The customer's line
  // must go on showing the first call, although the busy one is newer.
  const others = await newPhones()
  const second = { action: 'call', callId: others.callId, workspaceId: others.workspaceId, to: customer }
  expect((await as(others.people.owner, second)).begun).toMatchObject({ status: 'busy' })
  expect((await telephone({ action: 'line' })).line).toMatchObject({ callId, status: 'in-progress' })
  // The caller's browser now sees that somebody sits at the other end, because answering took a
  // seat for the customer.
  expect(await ask('telecom-call', { action: 'stay' }, token)).toMatchObject({
    status: 'in-progress',
    otherSeat: expect.any(String),
  })
  // Keys pressed in the browser reach the other end the next time the telephone asks for its line.
  await ask('telecom-call', { action: 'keys', keys: '4' }, token)
  expect((await telephone({ action: 'line' })).line).toMatchObject({ keys: '4' })

  const { client } = people.owner
  // The update raises no error, but of these three only the outcome may stick. Status and duration
  // belong to the server, as the reading further down shows.
  const wish = { status: 'failed', duration_seconds: 9000, outcome: 'interested' }
  await client.from('hub_communication_logs').update(wish).eq('id', callId).throwOnError()
  const forged = { workspace_id: (await read()).workspace_id, type: 'call', status: 'ringing', direction: 'inbound' }
  expect((await client.from('hub_communication_logs').insert(forged)).error?.code).toBe('42501')
  // Declining counts only while a call rings, so the editor cannot end a call that is already
  // going on.
  await as(people.editor, { action: 'decline', callId })
  expect(await read()).toMatchObject({ status: 'in-progress', duration_seconds: null, outcome: 'interested' })
  // The seat's own token ends the call, and only now is a duration written.
  await ask('telecom-call', { action: 'hang-up' }, token)
  expect(await read()).toMatchObject({ status: 'completed', duration_seconds: expect.any(Number) })
  // A member's access token is no seat in a call, so it cannot send keys.
  expect(await ask('telecom-call', { action: 'keys', keys: '1' }, people.editor.session.access_token)).toEqual({
    refused: 401,
  })
})

it('takes a message where nobody answers, and tells whom the person missed', async () => {
  const { workspaceId, people, own, customer, telephone, as, read } = await newPhones()
  const backend = backendItself()
  // The contact is saved with a number in the national form, while the call comes from the full
  // one. Both have to be recognised as the same person for the notice to carry the name.
  const contact = {
    workspace_id: workspaceId,
    first_name: 'Ingrid',
    phone: customer.replace('+44', '0'),
    country: 'GB',
  }
  await backend.from('hub_contacts').insert(contact).throwOnError()
  const { callId } = await telephone({ action: 'call', to: own })
  // The number rings with the owner, so the editor cannot answer it.
  expect(await as(people.editor, { action: 'answer', callId })).toEqual({ refused: 409 })
  const sound = new Blob(['hello'], { type: 'audio/webm' })
  // While the call still rings there is nothing to leave a message for; the same request works
  // once the owner has declined.
  expect(await ask(`local-telephone?message=${callId}&seconds=4`, sound)).toEqual({ refused: 404 })
  await as(people.owner, { action: 'decline', callId })
  // A declined call is over, even for the person who declined it.
  expect(await as(people.owner, { action: 'answer', callId })).toEqual({ refused: 409 })
  await ask(`local-telephone?message=${callId}&seconds=4`, sound)
  // The same row changes from a call into a voicemail and is linked to the contact; no second row
  // is made for the message.
  const message = await read(callId)
  expect(message).toMatchObject({ type: 'voicemail', duration_seconds: 4, contact_id: expect.any(String) })
  const told = people.owner.client.from('notifications').select('title').eq('type', 'missed_call')
  expect((await told.throwOnError()).data).toEqual([{ title: 'Voice message from Ingrid' }])
  // The editor may hear the message though the call was not for them. An owner of another
  // workspace gets 404, as if there were no such recording.
  const heard = (person: Person) =>
    fetch(`${process.env.TEST_BACKEND}/functions/v1/call-recording?recording=${message.recording_url}`, {
      headers: { authorization: `Bearer ${person.session.access_token}` },
    })
  expect(await (await heard(people.editor)).text()).toBe('hello')
  const { people: others } = await newTeam('owner')
  expect((await heard(others.owner)).status).toBe(404)
})

it('keeps what a member says after the tone with their call, and takes it from nobody else', async () => {
  const { people, callId, call, read } = await newPhones()
  const sound = new Blob(['call me back'], { type: 'audio/webm' })
  const leave = ({ session }: Person) => ask(`call-recording?call=${callId}&message=5`, sound, session.access_token)
  await call()
  // The call still rings, so even the person who made it cannot leave a message yet.
  expect(await leave(people.owner)).toEqual({ refused: 404 })
  const calls = backendItself().from('hub_communication_logs')
  // Written with the backend's rights, because members cannot change a call's status themselves.
  await calls.update({ status: 'no_answer' }).eq('id', callId).throwOnError()
  // The editor belongs to the same workspace but did not make this call.
  expect(await leave(people.editor)).toEqual({ refused: 404 })
  await leave(people.owner)
  // The answer to a first try may be lost.
  expect(await leave(people.owner)).toEqual({ isDone: true })
  // Unlike a message from a customer, the entry stays a call and only its status tells of the
  // message.
  expect(await read()).toMatchObject({ type: 'call', status: 'voicemail_left', duration_seconds: 5 })
})

it('ends a call whose browser is gone, at the time when it was last there', async () => {
  const { callId, call, telephone, read } = await newPhones()
  await call()
  await telephone({ action: 'answer', callId })
  const backend = backendItself()
  const ago = (seconds: number) => new Date(Date.now() - seconds * 1000).toISOString()
  await backend
    .from('hub_communication_logs')
    .update({ answered_at: ago(100) })
    .eq('id', callId)
    .throwOnError()
  // Matching by call id moves the seats of both ends back, so neither looks as if somebody were
  // still there.
  await backend
    .from('media_sessions')
    .update({ seen_at: ago(40) })
    .eq('call_id', callId)
    .throwOnError()
  await runJobs('watch-phone-call', new Date(Date.now() + 10_000))
  const { status, duration_seconds } = await read()
  expect([status, Math.round(Number(duration_seconds) / 10)]).toEqual(['completed', 7])
})

it('keeps the line for whoever reloads the page, and ends it seconds after one that was closed', async () => {
  const { callId, call, telephone, read } = await newPhones()
  const { seat } = (await call()).begun
  await telephone({ action: 'answer', callId })
  // Leaving names the session as well as the seat. The token stays the same when a page is loaded
  // again, so only the session tells the old page from the new one.
  const leave = (sessionId: string) => ask('telecom-call', { action: 'away', sessionId }, seat.token)
  // Moves the moment of leaving four seconds back, but only for seats marked as away. If nobody is
  // away nothing is changed, and the job should leave the call alone.
  const passSeconds = async () => {
    const away_since = new Date(Date.now() - 4000).toISOString()
    const away = backendItself().from('media_sessions').update({ away_since }).eq('call_id', callId)
    await away.not('away_since', 'is', null).throwOnError()
    await runJobs('watch-phone-call', new Date(Date.now() + 10_000))
    return (await read()).status
  }
  await leave(seat.sessionId)
  // Coming back gives the seat a new session, which the customer's telephone then sees as the one
  // to connect to.
  const { line } = await ask('telecom-call', { action: 'return' }, seat.token)
  expect((await telephone({ action: 'line' })).line).toMatchObject({ otherSession: line.sessionId })
  // The last word of the former page comes late.
  await leave(seat.sessionId)
  expect(await passSeconds()).toBe('in-progress')
  // Now the current session leaves and nobody returns, so the same job ends the call. Returning
  // after that is answered with 410.
  await leave(line.sessionId)
  expect(await passSeconds()).toBe('completed')
  expect(await ask('telecom-call', { action: 'return' }, seat.token)).toEqual({ refused: 410 })
})

it('calls only for people with a number, and from none that belongs to others', async () => {
  const { workspaceId, people, as, customer } = await newPhones()
  // Each try has a new call id, so a refusal cannot come from an id used twice.
  const call = (person: Person) =>
    as(person, { action: 'call', callId: crypto.randomUUID(), workspaceId, to: customer })
  expect(await call(people.editor)).toEqual({ refused: 403 })
  // Two pages at the same moment: one of them calls.
  const both = await Promise.all([call(people.owner), call(people.owner)])
  expect(both.filter((answer) => answer.refused === 409)).toHaveLength(1)
  // Not even an owner can write a number into the table by hand, since that would let them call
  // from numbers nobody has proven.
  const taken = { workspace_id: workspaceId, phone_number: newNumber(), assigned_to: people.owner.userId }
  expect((await people.owner.client.from('user_phone_numbers').insert(taken)).error?.code).toBe('42501')
  const { people: others } = await newTeam('owner')
  expect(await call(others.owner)).toEqual({ refused: 403 })
})
