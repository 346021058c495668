/*
 * Checks keepAgent and readVoices directly, then the voice-agents function with a team of its own,
 * and last that translate-greeting turns away visitors. The second test is one story whose steps
 * build on each other: the agent is kept before a number uses it, and the call at that number is
 * completed before the agent is deleted.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { backendItself, callFunction, newTeam, newVisitor } from '~/tools/testPeople'
import { keepAgent, readVoices } from './voiceService'

const config = {
  name: 'Pia',
  language: 'no',
  languages: ['no', 'en'],
  first_message: 'Hei',
  agent_personality: 'Calm',
  stability: 0.5,
  similarity_boost: 0.7,
  confidence_threshold: 0.6,
}
// voiceService.ts reads the key from the environment at each request, so setting it before each
// test is early enough.
beforeEach(() => vi.stubEnv('ELEVENLABS_API_KEY', 'kiln'))
afterEach(() => vi.unstubAllEnvs())

it('keeps an agent at the voice service, and makes one anew that is gone there', async () => {
  expect(await readVoices()).toEqual([{ id: 'warm', name: 'Warm', about: 'female, british' }])
  const made = await keepAgent(config, null)
  expect(await keepAgent({ ...config, name: 'Mia' }, made)).toBe(made)
  // The change finds no agent of that id, so keepAgent creates one and answers its new id.
  expect(await keepAgent(config, 'gone')).not.toBe('gone')
})

it('changes no agent under its calls, takes each name once, and asks before its numbers lose it', async () => {
  const { workspaceId, people } = await newTeam('owner', 'editor')
  // Padding keeps the length of the number: 42 becomes 0000042.
  const [agentId, phone_number] = [
    crypto.randomUUID(),
    `+44776${String(Math.floor(Math.random() * 1e7)).padStart(7, '0')}`,
  ]
  const ask = (body: object, who = people.owner) =>
    callFunction(who.client, 'voice-agents', { action: 'keep', workspaceId, agentId, config, ...body })
  expect(await ask({}, people.editor)).toEqual({ refused: 403 })
  expect(await ask({})).toMatchObject({ agentId })
  // Another agentId with the same name in capitals is refused: case makes no new name.
  expect(await ask({ agentId: crypto.randomUUID(), config: { ...config, name: 'PIA' } })).toEqual({ isNameTaken: true })

  const backend = backendItself()
  await backend.from('user_phone_numbers').insert({ workspace_id: workspaceId, phone_number }).throwOnError()
  const numbers = people.owner.client.from('phone_numbers')
  const usual = { workspace_id: workspaceId, default_voice_agent_id: agentId }
  // The number is tied to the agent through this default of the workspace; the test never sets
  // voice_agent_id itself.
  await people.owner.client.from('workspace_ai_settings').insert(usual).throwOnError()
  await numbers.update({ is_call_enabled: true }).eq('phone_number', phone_number).throwOnError()
  const call = {
    workspace_id: workspaceId,
    type: 'call',
    direction: 'inbound',
    to_number: phone_number,
    ai_handled: true,
  }
  const { data } = await backend
    .from('hub_communication_logs')
    .insert({ ...call, status: 'in-progress' })
    .select('id')
    .single()
    .throwOnError()
  // A call in progress at the number blocks even a config that has not changed.
  expect(await ask({})).toEqual({ activeCalls: true, active_call_count: 1 })
  await backend.from('hub_communication_logs').update({ status: 'completed' }).eq('id', data.id).throwOnError()

  // Without force, deletion only reports the numbers that would lose their agent; the agent stays
  // until the next request.
  expect(await ask({ action: 'delete' })).toEqual({ conflict: true, affected_numbers: [phone_number], count: 1 })
  expect(await ask({ action: 'delete', force: true })).toEqual({ isDone: true })
  const { data: left } = await people.owner.client.from('workspace_voice_agents').select('id')
  expect(left).toEqual([])
  // People answer there again.
  const line = numbers.select('voice_agent_id, route_kind, is_call_enabled').eq('phone_number', phone_number)
  expect((await line).data).toEqual([{ voice_agent_id: null, route_kind: null, is_call_enabled: false }])
})

it('translates greetings for nobody who has not signed in', async () => {
  const body = { text: 'Hello', targetLanguage: 'no' }
  expect((await callFunction(newVisitor(), 'translate-greeting', body)).refused).toBe(401)
})
