import type { RealtimeChannel } from '@supabase/supabase-js'
import { expect, it, vi } from 'vitest'
import { codeNow } from '~/backend/server/auth/oneTimeCodes'
import { halden } from '~/backend/server/samples/sample'
import { member, newPerson, newTeam, newVisitor } from '~/tools/testPeople'

/** On a busy machine news take their time. */
const heardSoon = (check: () => void) => vi.waitFor(check, 5000)

type Client = ReturnType<typeof newVisitor>

const options = { private: true, broadcast: { self: false, ack: true } }

/** Resolves when the client is inside, with the reason when it is not. */
function joined(channel: RealtimeChannel): Promise<string> {
  return new Promise((resolve) => {
    channel.subscribe((status, error) => resolve(error?.message ?? status))
  })
}

/** Open to everybody in the workspace. */
const room = () => `presence:${halden}:${crypto.randomUUID()}`

const maya = await member('maya')
const jonas = await member('jonas')

it('carries texts and bytes to the others in a channel, and to nobody outside', async () => {
  const name = room()
  const heard: unknown[] = []
  const sender = maya.channel(name, { config: options })
  const listener = jonas.channel(name, { config: options })
  listener.on('broadcast', { event: '*' }, ({ event, payload }) => heard.push([event, payload]))
  sender.on('broadcast', { event: '*' }, () => heard.push('its own message'))
  expect([await joined(sender), await joined(listener)]).toEqual(['SUBSCRIBED', 'SUBSCRIBED'])

  const bytes = new Uint8Array([1, 2, 250]).buffer
  expect(await sender.send({ type: 'broadcast', event: 'note', payload: { text: 'Glühen bei 1240 °C' } })).toBe('ok')
  expect(await sender.send({ type: 'broadcast', event: 'update', payload: bytes })).toBe('ok')
  expect(await sender.httpSend('later', { from: 'http' })).toEqual({ success: true })
  await heardSoon(() => expect(heard).toHaveLength(4))
  expect(heard).toEqual([
    ['note', { text: 'Glühen bei 1240 °C' }],
    ['update', bytes],
    'its own message',
    ['later', { from: 'http' }],
  ])

  const stranger = (await newPerson()).client.channel(name, { config: options })
  expect(await joined(stranger)).toContain('no right')
  await expect(stranger.httpSend('forged', {})).rejects.toThrow('no right')
  expect(await joined(newVisitor().channel(name, { config: options }))).toContain('no right')
  expect(await joined(maya.channel(`presence:${crypto.randomUUID()}`, { config: options }))).toContain('no right')
  expect(await joined(maya.channel('open'))).toContain('private')
})

it('shows who is present, what they do, and that they left', async () => {
  const name = room()
  const [first, second] = [maya, jonas].map((client, index) =>
    client.channel(name, { config: { ...options, presence: { key: ['maya', 'jonas'][index] } } }),
  )
  if (!first || !second) throw new Error('There are two channels')
  const doing = () => Object.entries(first.presenceState<{ does: string }>()).map(([key, [one]]) => [key, one?.does])
  first.on('presence', { event: 'sync' }, () => {})
  await joined(first)
  await joined(second)
  await first.track({ does: 'listens' })
  await second.track({ does: 'draws' })
  await second.track({ does: 'talks' })
  await heardSoon(() =>
    expect(doing()).toEqual(
      expect.arrayContaining([
        ['maya', 'listens'],
        ['jonas', 'talks'],
      ]),
    ),
  )
  await jonas.removeChannel(second)
  await heardSoon(() => expect(doing()).toEqual([['maya', 'listens']]))
})

it('puts a client out whose next token has no right to the channel', async () => {
  const channel = jonas.channel(room(), { config: options })
  const states: string[] = []
  await new Promise<void>((resolve) => {
    channel.subscribe((status) => {
      states.push(status)
      resolve()
    })
  })
  const { session } = await newPerson()
  await jonas.realtime.setAuth(session.access_token)
  await heardSoon(() => expect(states).toEqual(['SUBSCRIBED', 'CHANNEL_ERROR']))
  await jonas.realtime.setAuth((await jonas.auth.getSession()).data.session?.access_token)
  await jonas.removeChannel(channel)
})

it('puts a client out at once whose right to a project is taken away', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client } = people.owner
  const guest = await newPerson()
  const design_id = crypto.randomUUID()
  await client.from('workspace_design_projects').insert({ id: design_id, workspace_id, name: 'Shelf' }).throwOnError()
  const grant = { workspace_id, design_id, user_id: guest.userId, role: 'viewer' }
  await client.from('canvas_design_collaborators').insert(grant).throwOnError()
  const states: string[] = []
  const inside = guest.client.channel(`design:${design_id}`, { config: options })
  inside.subscribe((status) => states.push(status))
  await heardSoon(() => expect(states).toEqual(['SUBSCRIBED']))
  await client.from('canvas_design_collaborators').delete().match({ design_id }).throwOnError()
  await heardSoon(() => expect(states).toEqual(['SUBSCRIBED', 'CHANNEL_ERROR']))
  await guest.client.removeChannel(inside)
})

it('tells of changed rows to those who may see them, and what a deleted one held', async () => {
  const id = crypto.randomUUID()
  const day = { base_currency: 'EUR', target_currency: 'ISK', rate: 143, effective_date: '2001-02-03' }
  const elin = await member('elin')
  const heard: string[] = []
  const listen = async (client: Client, who: string, filter?: string) => {
    const channel = client.channel(`workspace-hub-${halden}`, { config: options })
    const wish = { event: '*' as const, schema: 'public', table: 'currency_exchange_rates', filter }
    channel.on('postgres_changes', wish, (change) => {
      const row = change.eventType === 'DELETE' ? change.old : change.new
      if (row.id === id) heard.push(`${who} ${change.eventType} ${String(row.source)}`)
    })
    expect(await joined(channel)).toBe('SUBSCRIBED')
  }
  await listen(maya, 'maya', `workspace_id=eq.${halden}`)
  await listen(elin, 'elin', 'source=in.("Oslo, paid",Bergen)')
  // Jonas does not work with the books.
  await listen(jonas, 'jonas')
  const rates = maya.from('currency_exchange_rates')
  await rates.insert({ ...day, id, workspace_id: halden, source: 'open' }).throwOnError()
  await rates.update({ source: 'Oslo, paid' }).eq('id', id).throwOnError()
  await rates.delete().eq('id', id).throwOnError()
  await heardSoon(() => expect(heard).toHaveLength(5))
  expect(heard.toSorted()).toEqual([
    'elin DELETE Oslo, paid',
    'elin UPDATE Oslo, paid',
    'maya DELETE Oslo, paid',
    'maya INSERT open',
    'maya UPDATE Oslo, paid',
  ])
})

it('gives each session its own rights, and none to one that has ended', async () => {
  const { workspaceId, people } = await newTeam('owner')
  const { client, email, password, session } = people.owner
  const { data: factor } = await client.auth.mfa.enroll({ factorType: 'totp', friendlyName: 'Phone' })
  if (factor?.type !== 'totp') throw new Error('No authenticator')
  await client.auth.mfa.challengeAndVerify({ factorId: factor.id, code: codeNow(factor.totp.secret, new Date()) })
  const halfway = newVisitor()
  await halfway.auth.signInWithPassword({ email, password })
  await client.realtime.setAuth((await client.auth.getSession()).data.session?.access_token)

  const heard: string[] = []
  const listen = (listener: Client, who: string) => {
    const channel = listener.channel('public:quotes', { config: options })
    channel.on('postgres_changes', { event: 'INSERT', schema: 'public', table: 'quotes' }, (change) => {
      if (change.new.workspace_id === workspaceId) heard.push(who)
    })
    return joined(channel)
  }
  expect([await listen(halfway, 'halfway'), await listen(client, 'whole')]).toEqual(['SUBSCRIBED', 'SUBSCRIBED'])
  await client.from('quotes').insert({ workspace_id: workspaceId, quote_number: '1' }).throwOnError()
  await client.from('quotes').insert({ workspace_id: workspaceId, quote_number: '2' }).throwOnError()
  await heardSoon(() => expect(heard).toEqual(['whole', 'whole']))

  await client.auth.signOut({ scope: 'global' })
  const late = newVisitor()
  await late.realtime.setAuth(session.access_token)
  expect(await joined(late.channel('public:quotes', { config: options }))).toContain('no right')
})
