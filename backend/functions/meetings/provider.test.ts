import { expect, it } from 'vitest'
import { instruct, linkIn, providerAddress } from '~/tools/providerCalls'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

const address = providerAddress()

async function newLine() {
  const { workspaceId, people } = await newTeam('owner')
  const number = `+44771${String(Math.floor(Math.random() * 1e7)).padStart(7, '0')}`
  const row = { workspace_id: workspaceId, phone_number: number, assigned_to: people.owner.userId }
  await backendItself().from('user_phone_numbers').insert(row).throwOnError()
  const read = async () =>
    (await people.owner.client.from('hub_communication_logs').select().single().throwOnError()).data
  return { workspaceId, number, read, owner: people.owner, userId: people.owner.userId }
}

it('lets callers wait for the person, and then leave a message', async () => {
  const { number, read, owner } = await newLine()
  const numbers = owner.client.from('phone_numbers')
  await numbers.update({ greeting: 'Welcome! We are coming.' }).eq('phone_number', number).throwOnError()
  const call = { From: '+447700900187', To: number, CallSid: 'CA1' }
  expect((await instruct(call, address, 'signed by somebody')).status).toBe(401)
  const { text } = await instruct(call)
  expect(await read()).toMatchObject({ status: 'ringing', direction: 'inbound', twilio_sid: 'CA1' })
  const wait = linkIn(text, 'waitUrl')
  const heard = []
  for (let step = wait; heard.length < 4;) {
    // oxlint-disable-next-line no-await-in-loop -- each answer says where the next one is
    const { text: told } = await instruct({ QueueTime: '3' }, step)
    heard.push(/<Say[^>]*>(.*?)<\/Say>/.exec(told)?.[1]?.trim())
    step = /<Redirect>(.*)<\/Redirect>/.exec(told)?.[1]?.replaceAll('&amp;', '&') ?? ''
  }
  expect(heard).toEqual(['Welcome!', 'We are coming.', undefined, undefined])
  expect((await instruct({ QueueTime: '30' }, wait)).text).toContain('<Leave/>')
  const after = await instruct({ QueueResult: 'leave' }, linkIn(text, 'action'))
  expect(await read()).toMatchObject({ status: 'no_answer' })
  const RecordingUrl = 'https://api.twilio.com/recordings/RE1'
  await instruct({ RecordingUrl, RecordingDuration: '7' }, linkIn(after.text, 'recordingStatusCallback'))
  await runJobs('keep-call-recording')
  expect(await read()).toMatchObject({
    type: 'voicemail',
    duration_seconds: 7,
    recording_url: expect.stringContaining('.mp3'),
  })
})

it('dials what a member has asked for, and for nobody else', async () => {
  const { workspaceId, number, read, owner, userId } = await newLine()
  await backendItself()
    .from('user_phone_numbers')
    .update({ records_calls: true })
    .eq('phone_number', number)
    .throwOnError()
  const row = { direction: 'outbound', status: 'ringing', from_number: number, to_number: '+4722000101' }
  const id = crypto.randomUUID()
  const call = { id, workspace_id: workspaceId, created_by: userId, type: 'call', ...row }
  await backendItself().from('hub_communication_logs').insert(call).throwOnError()
  const stranger = { From: `client:${crypto.randomUUID()}`, CallSid: 'CA2', callId: id }
  expect((await instruct(stranger)).text).toContain('<Reject/>')
  const { text } = await instruct({ ...stranger, From: `client:${userId}` })
  expect(text).toContain('>+4722000101</Number>')
  await instruct({ CallStatus: 'in-progress' }, linkIn(text, 'statusCallback'))
  expect(await read()).toMatchObject({ status: 'in-progress' })
  await instruct({ DialCallStatus: 'completed' }, linkIn(text, 'action'))
  expect(await read()).toMatchObject({ status: 'completed', duration_seconds: expect.any(Number) })

  // Members note what was said elsewhere. None of that is dialled, least of all from the number of others.
  const noted = { ...call, id: crypto.randomUUID(), type: 'voicemail', from_number: '+4722000199' }
  await owner.client.from('hub_communication_logs').insert(noted).throwOnError()
  const forged = { From: `client:${userId}`, CallSid: 'CA4', callId: noted.id }
  expect((await instruct(forged)).text).toContain('<Reject/>')

  // Whoever answers is recorded after both have heard of it.
  await backendItself()
    .from('hub_communication_logs')
    .update({ direction: 'inbound', to_number: number })
    .eq('id', id)
    .throwOnError()
  const answered = await instruct({ From: `client:${userId}`, CallSid: 'CA3', callId: id })
  expect(answered.text).toMatch(/recorded\.<\/Say><Start><Recording .+step=recording.+<Queue url=".+step=announce/)
})

it('asks how a call stands whose end was never told', async () => {
  const { number, read } = await newLine()
  await instruct({ From: '+447700900187', To: number, CallSid: 'CA5' })
  const change = async (changes: object) => {
    await backendItself().from('hub_communication_logs').update(changes).eq('to_number', number).throwOnError()
    await runJobs('watch-phone-call', new Date(Date.now() + 120_000))
    return read()
  }
  const answered = { status: 'in-progress', answered_at: '2026-01-05T09:00:00Z' }
  expect(await change(answered)).toMatchObject({ status: 'in-progress' })
  expect(await change({ twilio_sid: 'CA5-ended' })).toMatchObject({ status: 'completed', duration_seconds: 90 })
})

it('ends a call at the provider, too, once somebody has hung up here', async () => {
  const { workspaceId, number, owner, userId } = await newLine()
  const calls = `${process.env.OUTSIDE_ADDRESS}/api.twilio.com/2010-04-01/Accounts/AC1/Calls.json`
  const headers = { authorization: 'Basic a2lsbg==' }
  const body = new URLSearchParams({ To: number })
  const { sid: twilio_sid } = await (await fetch(calls, { method: 'POST', headers, body })).json()
  const id = crypto.randomUUID()
  const own = { id, workspace_id: workspaceId, created_by: userId, type: 'call', direction: 'outbound' }
  const row = { ...own, status: 'ringing', from_number: number, to_number: '+4722000101', twilio_sid }
  await backendItself().from('hub_communication_logs').insert(row).throwOnError()
  // Without its row nobody would count what it costs.
  await owner.client.from('hub_communication_logs').delete().eq('id', id).throwOnError()
  await callFunction(owner.client, 'telecom-call', { action: 'decline', callId: id })
  const rung = await (await fetch(`${calls}?To=${encodeURIComponent(number)}`, { headers })).json()
  expect(rung.calls).toMatchObject([{ status: 'completed' }])
})

it('rings at numbers outside for a group, until somebody presses a key', async () => {
  const { workspaceId, number, read, owner } = await newLine()
  const outside = [1, 2].map(() => `+44774${String(Math.floor(Math.random() * 1e7)).padStart(7, '0')}`)
  const group = { strategy: 'all', ring_seconds: 40, fallback_mode: 'voicemail' }
  const p_group = { id: crypto.randomUUID(), workspace_id: workspaceId, name: 'Shop', ...group }
  const p_members = outside.map((member_e164) => ({ member_e164 }))
  await owner.client.rpc('save_ring_group', { p_group, p_members }).throwOnError()
  const numbers = owner.client.from('phone_numbers')
  await numbers.update({ route_ring_group_id: p_group.id }).eq('phone_number', number).throwOnError()
  const rungAt = async (to = '') => {
    const calls = `${process.env.OUTSIDE_ADDRESS}/api.twilio.com/2010-04-01/Accounts/AC1/Calls.json`
    const headers = { authorization: 'Basic a2lsbg==' }
    return (await (await fetch(`${calls}?To=${encodeURIComponent(to)}`, { headers })).json()).calls
  }

  const { text } = await instruct({ From: '+447700900187', To: number, CallSid: 'CA6' })
  const wait = linkIn(text, 'waitUrl')
  for (const QueueTime of ['0', '30']) {
    // oxlint-disable-next-line no-await-in-loop -- the provider asks once more after it has waited
    expect((await instruct({ QueueTime }, wait)).text).toContain('<Pause')
    // oxlint-disable-next-line no-await-in-loop
    await runJobs('ring-outside')
  }
  const [first, second] = [await rungAt(outside[0]), await rungAt(outside[1])]
  expect([first.length, second.length]).toEqual([1, 1])
  // A mailbox says nothing back.
  const asked = await instruct({}, first[0].asks)
  expect(await read()).toMatchObject({ status: 'ringing' })
  expect((await instruct({ Digits: '1' }, linkIn(asked.text, 'action'))).text).toContain('<Queue>')
  expect(await read()).toMatchObject({ status: 'in-progress', answered_number: outside[0] })
  await runJobs('end-outside-rings')
  expect([(await rungAt(outside[0]))[0].status, (await rungAt(outside[1]))[0].status]).toEqual(['ringing', 'completed'])
})

it('takes each text once, and hears what became of ours, in whatever order that is told', async () => {
  const { number, read } = await newLine()
  const text = { MessageSid: `SM${number}`, From: '+447700900187', To: number, Body: 'Are you open?' }
  expect((await instruct(text, address, 'signed by somebody')).status).toBe(401)
  await Promise.all([instruct(text), instruct(text)])
  const { id } = await read()
  expect(await read()).toMatchObject({ type: 'sms', direction: 'inbound', transcript: 'Are you open?' })
  await backendItself().from('hub_communication_logs').update({ direction: 'outbound', status: 'sent' }).eq('id', id)
  const news = (MessageStatus: string) =>
    instruct({ MessageSid: 'SM2', MessageStatus }, `${address}?step=text&call=${id}`)
  await news('delivered')
  await news('sent')
  expect(await read()).toMatchObject({ status: 'delivered' })
})

it('leaves callers to the mailbox once it rings nowhere any more, and tells the owner where all were busy', async () => {
  const { workspaceId, number, owner, userId } = await newLine()
  const begun = new Date(Date.now() - 600_000).toISOString()
  const ends = { type: 'call', direction: 'inbound', from_number: '+447700900187', to_number: number }
  const call = { workspace_id: workspaceId, created_by: userId, created_at: begun, status: 'ringing', ...ends }
  for (const rings of [[{ user: userId, from: 0, until: 590 }], []]) {
    const id = crypto.randomUUID()
    // oxlint-disable-next-line no-await-in-loop -- one caller after the other
    await backendItself()
      .from('hub_communication_logs')
      .insert({ ...call, id, rings })
      .throwOnError()
    // oxlint-disable-next-line no-await-in-loop
    expect((await instruct({ QueueTime: '3' }, `${address}?step=wait&call=${id}`)).text).toContain('<Leave/>')
    // oxlint-disable-next-line no-await-in-loop
    await instruct({ QueueResult: 'leave' }, `${address}?step=left&call=${id}`)
  }
  const { data } = await owner.client.from('notifications').select('title').eq('type', 'missed_call').throwOnError()
  expect(data).toHaveLength(2)
})
