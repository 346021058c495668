/*
 * Tests numbers that a workspace brings along: proving them by code, writing back to missed
 * callers, and taking calls when the assigned person has left. Each test makes fresh teams and
 * random numbers, then acts through the clients of its people, so the database's own permissions
 * are tested too. Incoming calls are played by sending the provider's requests with instruct and
 * following the links in its answers. Texts and notices that depend on background work appear only
 * after the matching job has been run by name.
 */
import { expect, it } from 'vitest'
import { instruct, linkIn } from '~/tools/providerCalls'
import { backendItself, callFunction, newTeam, runJobs } from '~/tools/testPeople'

/**
 * The random part has at most seven digits and is filled up to eight with fours, so each number
 * begins with +474: 12345 gives +4744412345.
 */
const newNumber = () => `+47${String(Math.floor(Math.random() * 1e7)).padStart(8, '4')}`

it('takes a number for a workspace’s own once the code was typed, and for one workspace alone', async () => {
  const [{ workspaceId, people }, other] = [await newTeam('owner', 'editor'), await newTeam('owner')]
  const number = newNumber()
  // The same number is offered by different people and workspaces, so the person and the workspace
  // are the only things that vary between the tries.
  const add = (who: typeof people.owner, p_workspace_id: string) =>
    who.client.rpc('add_own_number', { p_workspace_id, p_phone_number: number, p_country_code: 'NO' })
  // 42501 is the Postgres code for missing privileges: an editor may not add numbers.
  expect((await add(people.editor!, workspaceId)).error?.code).toBe('42501')
  const { data: phoneId } = await add(people.owner!, workspaceId).throwOnError()
  // Whoever only claims a number keeps nobody from it.
  const { data: claimed } = await add(other.people.owner!, other.workspaceId).throwOnError()
  // Asked without a code, the function sends one; asked with a code, it checks it.
  const ask = (body: object, who = people.owner!) => callFunction(who.client, 'twilio-verify-code', body)
  const switchOn = () =>
    people.owner!.client.from('phone_numbers').update({ is_call_enabled: true }).eq('id', phoneId).select('id')
  // Calls cannot be switched on before the number is proven. The same update is tried again after
  // the code was accepted, which shows that the proof made the difference.
  expect((await switchOn()).error?.hint).toBe('verification_required')
  // No code has been sent yet, so this guess can match nothing.
  expect(await ask({ phoneId, code: '000000' })).toEqual({ refused: 422 })
  expect(await ask({ phoneId, way: 'call' })).toEqual({ refused: 503 })
  expect(await ask({ phoneId })).toEqual({ isSent: true })
  const texts = `${process.env.OUTSIDE_ADDRESS}/texts.example/messages?to=${encodeURIComponent(number)}`
  // Asking for the code only queues the text; without this job the list fetched next would lack
  // it.
  await runJobs('hand-over-text')
  const [text] = await (await fetch(texts)).json()
  // With a second run of six digits in the text, the code read on the next line could be the wrong
  // one.
  expect(text.match(/\d{6}/g)).toHaveLength(1)
  const [code] = /\d{6}/.exec(text) ?? []
  expect(await ask({ phoneId, code })).toMatchObject({ isVerified: true })
  // Its owner calls from it, too.
  const callable = people.owner!.client.from('user_phone_numbers').select('phone_number, assigned_to')
  expect((await callable.throwOnError()).data).toEqual([{ phone_number: number, assigned_to: people.owner!.userId }])
  expect((await switchOn()).error).toBeNull()
  // The other workspace's claim outlives the proof made here, and it can still ask for a code.
  expect(await ask({ phoneId: claimed }, other.people.owner)).toEqual({ isSent: true })
  // A second number of the country does not send its calls on, too.
  const second = { p_workspace_id: workspaceId, p_phone_number: newNumber(), p_country_code: 'NO' }
  const { data: secondId } = await people.owner!.client.rpc('add_own_number', second).throwOnError()
  const forward = people.owner!.client.rpc('set_number_forwarding', { p_phone_number_id: secondId, p_is_on: true })
  // 23505 is the Postgres code for a broken unique rule.
  expect((await forward).error?.code).toBe('23505')
})

it('writes to callers whom nobody answered, where the number says so', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client, userId } = people.owner!
  const [number, customer] = [newNumber(), newNumber()]
  const row = { workspace_id: workspaceId, phone_number: number, assigned_to: userId }
  // Only the calling table is written here. The managed row in phone_numbers, read next, comes
  // into being along with it.
  await backendItself().from('user_phone_numbers').insert(row).throwOnError()
  const { data: line } = await client
    .from('phone_numbers')
    .select('id')
    .eq('phone_number', number)
    .single()
    .throwOnError()
  const p_changes = {
    auto_sms_reply: true,
    sms_reply_message: 'We call you back.',
    voicemail_message: 'Speak now.',
    records_calls: true,
  }
  await client.rpc('save_number_settings', { p_phone_number_id: line.id, p_changes }).throwOnError()
  // The caller enters the queue, then leaves it without having spoken to anybody. The second
  // request follows the action link from the first answer, as the provider would.
  const { text } = await instruct({ From: customer, To: number, CallSid: 'CA-missed' })
  const after = await instruct({ QueueResult: 'leave' }, linkIn(text, 'action'))
  expect(after.text).toContain('Speak now.')
  // This runs before the AI's test text is asked for, so the reply to the missed caller is the
  // older of the two, and the sorted list at the end counts on that.
  await runJobs('text-back')
  const test = { phoneNumberId: line.id, to: customer }
  // Texting is still off for this number, so it cannot be used for the test. The next line turns
  // it on.
  expect(await callFunction(client, 'initiate-ai-sms-test', test)).toEqual({ refused: 404 })
  await client.from('phone_numbers').update({ is_sms_enabled: true }).eq('id', line.id).throwOnError()
  // There the AI would answer itself.
  expect(await callFunction(client, 'initiate-ai-sms-test', { ...test, to: number })).toEqual({ refused: 422 })
  // The same request that was refused with 404 above now goes through, and its text is sent by the
  // job that follows.
  await callFunction(client, 'initiate-ai-sms-test', test)
  await runJobs('send-text')
  const texts = client
    .from('hub_communication_logs')
    .select('transcript, status')
    .match({ type: 'sms', to_number: customer })
  expect((await texts.order('created_at').throwOnError()).data).toEqual([
    { transcript: 'We call you back.', status: 'sent' },
    { transcript: expect.stringContaining('our AI answers'), status: 'sent' },
  ])
})

it('takes calls to a number for which nobody is there, and tells those who answer customers', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor', 'viewer')
  const { owner, editor, viewer } = people
  const [number, customer] = [newNumber(), newNumber()]
  const row = { workspace_id: workspaceId, phone_number: number, assigned_to: editor!.userId }
  await backendItself().from('user_phone_numbers').insert(row).throwOnError()
  // The editor leaves the workspace while the number is still assigned to them, so the number has
  // an owner who can no longer answer.
  await owner!.client
    .from('memberships')
    .update({ left_at: new Date().toISOString() })
    .eq('user_id', editor!.userId)
    .throwOnError()
  const { text } = await instruct({ From: customer, To: number, CallSid: 'CA-nobody' })
  // Even with no time spent in the queue the caller is told to leave it, because there is nobody
  // to wait for. The action link then offers to record a message.
  const waits = await instruct({ QueueTime: '0' }, linkIn(text, 'waitUrl'))
  expect(waits.text).toContain('<Leave/>')
  expect((await instruct({ QueueResult: 'leave' }, linkIn(text, 'action'))).text).toContain('<Record')
  const calls = owner!.client.rpc('filter_calls', { p_workspace_id: workspaceId, p_kind: 'missed' })
  expect((await calls.throwOnError()).data).toMatchObject([{ other_number: customer, created_by: null }])
  // Each person counts their own notices through their own client: the owner gets one, the viewer
  // none.
  const told = await Promise.all(
    [owner!, viewer!].map(async ({ client }) => {
      const { data } = await client.from('notifications').select('title').eq('type', 'missed_call').throwOnError()
      return data.length
    }),
  )
  expect(told).toEqual([1, 0])
})
