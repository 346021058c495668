import { expect } from 'vitest'
import { WebSocket } from 'ws'
import { instruct, linkIn } from './providerCalls'
import { backendItself, callFunction, newTeam } from './testPeople'

const config = {
  name: 'Pia',
  language: 'en',
  languages: ['en'],
  first_message: 'Halden, this is Pia.',
  agent_personality: 'Calm',
  stability: 0.5,
  similarity_boost: 0.7,
  confidence_threshold: 0.6,
}

/** A number that a voice agent answers, and a call to it. */
export async function callAgent(sid: string, first_message = config.first_message) {
  const { workspaceId, people } = await newTeam('owner', 'viewer')
  const { client } = people.owner
  const number = `+44778${String(Math.floor(Math.random() * 1e7)).padStart(7, '0')}`
  await backendItself()
    .from('user_phone_numbers')
    .insert({ workspace_id: workspaceId, phone_number: number, assigned_to: people.owner.userId })
    .throwOnError()
  const [agentId, venue_id] = [crypto.randomUUID(), crypto.randomUUID()]
  await backendItself()
    .from('epos_venues')
    .insert({ id: venue_id, workspace_id: workspaceId, name: 'Havn' })
    .throwOnError()
  await backendItself()
    .from('epos_tables')
    .insert({ workspace_id: workspaceId, venue_id, name: 'Window', table_number: '1' })
    .throwOnError()
  const keep = {
    action: 'keep',
    workspaceId,
    agentId,
    config: { ...config, first_message, reservation_venue_id: venue_id },
  }
  expect(await callFunction(client, 'voice-agents', keep)).toMatchObject({ isConnected: true })
  await client
    .from('workspace_ai_settings')
    .insert({ workspace_id: workspaceId, default_voice_agent_id: agentId })
    .throwOnError()
  const numbers = client.from('phone_numbers')
  const switched = numbers
    .update({ is_call_enabled: true })
    .eq('phone_number', number)
    .select('id, voice_agent_id, route_kind')
  const { data: line } = await switched.single().throwOnError()
  expect(line).toMatchObject({ voice_agent_id: agentId, route_kind: 'ai' })
  const { text } = await instruct({ From: '+447700900187', To: number, CallSid: sid })
  const read = async () =>
    (await client.from('hub_communication_logs').select().eq('to_number', number).single().throwOnError()).data
  return { workspaceId, people, client, number, line, agentId, text, read }
}

/** The provider's side of the sound. */
export function listen(text: string, pass = linkIn(text, 'name="pass" value')) {
  const heard: { event: string }[] = []
  const socket = new WebSocket(linkIn(text, 'Stream url'))
  const customParameters = { call: linkIn(text, 'name="call" value'), pass }
  const send = (message: object) => socket.send(JSON.stringify(message))
  socket.on('open', () => send({ event: 'start', start: { streamSid: 'MZ1', customParameters } }))
  socket.on('message', (data: Buffer) => heard.push(JSON.parse(data.toString())))
  const isClosed = new Promise((done) => socket.once('close', () => done(true)))
  return { heard, send, socket, isClosed }
}
