import { expect, it, vi } from 'vitest'
import { raised } from '~/packages/db/backendError'
import { callAgent, listen } from '~/tools/agentCalls'
import { instruct, linkIn } from '~/tools/providerCalls'
import { callFunction, runJobs } from '~/tools/testPeople'

const patience = 10_000

it('lets a voice agent lead a call, shows what is said as it comes, and keeps it', async () => {
  const { client, number, line, read, text } = await callAgent('CA-ai')
  const { heard, send, socket, isClosed } = listen(text)
  await vi.waitFor(
    () => expect(heard).toContainEqual(expect.objectContaining({ event: 'media', streamSid: 'MZ1' })),
    patience,
  )
  const call = await read()
  expect(call).toMatchObject({ status: 'in-progress', ai_handled: true, metadata: { agent_name: 'Pia' } })

  const told: string[] = []
  const channel = client.channel(`call:${call.id}`, { config: { private: true } })
  channel.on('broadcast', { event: 'transcript_replay' }, ({ payload }) => told.push(payload.transcripts[0].content))
  channel.on('broadcast', { event: 'transcript_update' }, ({ payload }) =>
    told.push(`${payload.speaker}: ${payload.text}`),
  )
  await new Promise<void>((done) => channel.subscribe((status) => status === 'SUBSCRIBED' && done()))
  await channel.send({ type: 'broadcast', event: 'replay_request', payload: {} })
  await vi.waitFor(() => expect(told).toEqual(['Halden, this is Pia.']), patience)
  send({ event: 'media', media: { payload: 'c291bmQ=' } })
  await vi.waitFor(() => expect(told).toHaveLength(3), patience)
  expect(told.slice(1)).toEqual([
    'Caller: A table for two tomorrow at seven, please',
    'AI: Nothing is written about that. Offer that a colleague calls back.',
  ])

  send({ event: 'media', media: { payload: 'c291bmQ=' } })
  await vi.waitFor(() => expect(told.at(-1)).toBe('AI: The table is booked.'), patience)
  const { data: booked } = await client.from('epos_reservations').select('guest_name, phone, party_size').throwOnError()
  expect(booked).toEqual([{ guest_name: 'Kari', phone: '+447700900187', party_size: 2 }])

  // While somebody is on the phone the number stays as it is, but for its name.
  const name = { p_phone_number_id: line.id, p_changes: { friendly_name: 'Front desk' } }
  await client.rpc('save_number_settings', name).throwOnError()
  const change = { p_phone_number_id: line.id, p_changes: { greeting: 'Hello' } }
  const { error } = await client.rpc('save_number_settings', change)
  // People are told only what comes with this code.
  expect(error).toMatchObject({ code: raised, message: expect.stringContaining('A call is in progress') })
  socket.close()
  await isClosed
  expect((await instruct({}, linkIn(text, 'action'))).text).toContain('<Hangup/>')
  await client.rpc('save_number_settings', change).throwOnError()
  await vi.waitFor(async () => expect((await read()).transcript).toContain('A table for two'), patience)
  await runJobs('sum-up-call')
  expect(await read()).toMatchObject({ status: 'completed', summary: 'A table for two tomorrow at seven, please' })
  const figures = { p_workspace_id: call.workspace_id, p_from: '2000-01-01', p_to: '2100-01-01', p_bucket: 'month' }
  const { data } = await client.rpc('call_figures', figures).throwOnError()
  expect(data).toMatchObject([{ total: 1, inbound: 1, ai_handled: 1, missed: 0 }])
  const uses = await client.rpc('ai_uses_by_feature', { p_workspace_id: call.workspace_id }).throwOnError()
  expect(uses.data).toContainEqual({ feature: 'lead-call', total_actions: 1, month_actions: 1 })
  expect(number).toBe(call.to_number)
})

it('leads nobody’s call without its pass, or without a word, and then people answer', async () => {
  const [lost, silent] = [await callAgent('CA-lost'), await callAgent('CA-silent', 'Used up')]
  expect(await Promise.all([listen(lost.text, 'forged').isClosed, listen(silent.text).isClosed])).toEqual([true, true])
  for (const { text, read } of [lost, silent]) {
    // oxlint-disable-next-line no-await-in-loop -- one call after the other
    expect((await instruct({}, linkIn(text, 'action'))).text).toContain('<Enqueue')
    // oxlint-disable-next-line no-await-in-loop
    expect(await read()).toMatchObject({ status: 'ringing', ai_handled: false, rings: [{ from: 0 }] })
  }
})

it('lets colleagues take a call from its agent, or hang up', async () => {
  const begin = async (sid: string) => {
    const call = await callAgent(sid)
    const line = listen(call.text)
    await vi.waitFor(async () => expect(await call.read()).toMatchObject({ status: 'in-progress' }), patience)
    return { ...call, line, logId: (await call.read()).id }
  }
  const [taken, ended] = await Promise.all([begin('CA-taken'), begin('CA-hung-up')])
  const { logId, people, client, read, text, line } = taken
  for (const stranger of [people.viewer!.client, ended.client]) {
    // oxlint-disable-next-line no-await-in-loop -- the first who may would have it
    expect(await callFunction(stranger, 'take-over-call', { logId })).toEqual({ refused: 409 })
  }
  expect(await callFunction(client, 'take-over-call', { logId })).toEqual({ success: true })
  line.socket.close()
  await line.isClosed
  // The caller waits for the colleague, also where the provider first tells that the agent is gone.
  expect((await instruct({}, linkIn(text, 'action'))).text).toContain('<Enqueue')
  expect(await read()).toMatchObject({ status: 'ringing', ai_handled: false, rings: [{ user: people.owner!.userId }] })

  expect(await callFunction(ended.client, 'twilio-end-call', { logId: ended.logId })).toEqual({ success: true })
  expect(await ended.read()).toMatchObject({ status: 'completed' })
})
