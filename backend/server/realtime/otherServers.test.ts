import { setTimeout } from 'node:timers/promises'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { service, type Database } from '~/backend/server/database/database'
import { newDatabase } from '~/backend/server/database/testDatabase'
import { Channels, type Member } from './channels'
import { openOtherServers } from './otherServers'

let database: Database
beforeAll(async () => {
  database = await newDatabase()
  return () => database.close()
})
const closing: (() => void)[] = []
afterEach(() => closing.splice(0).forEach((close) => close()))

async function openServer(name = '') {
  // Which one is older is told by the millisecond.
  await setTimeout(2)
  const channels = new Channels()
  const perform = () => (name ? Promise.resolve(name) : Promise.reject(new Error('It is gone')))
  const others = await openOtherServers(database, { ...channels.hearing, perform })
  channels.connect(others)
  closing.push(others.close)
  return {
    channels,
    close: others.close,
    ask: () => others.askOldest({ close: 'a' })?.catch((error: Error) => error.message),
  }
}

function enter(channels: Channels, presenceKey: string) {
  const heard: (string | Buffer)[] = []
  const member: Member = {
    topic: 'kiln',
    joinRef: null,
    caller: service,
    send: (data) => heard.push(data),
    hearsItself: false,
    isAnswered: false,
    presenceKey,
    seesPresence: true,
    wishes: [],
  }
  channels.enter(member)
  return { member, heard, last: () => JSON.parse(String(heard.at(-1)))[4] }
}

it('hands on messages of any length and shows people at another server, until they or it are gone', async () => {
  const first = await openServer()
  const maya = enter(first.channels, 'maya')
  first.channels.show(maya.member, { page: 1 })

  const second = await openServer()
  const jonas = enter(second.channels, 'jonas')
  // She was there before his server began.
  await vi.waitFor(
    () => expect(jonas.last()).toEqual({ joins: { maya: { metas: [{ page: 1 }] } }, leaves: {} }),
    10_000,
  )
  second.channels.show(jonas.member, { page: 2 })
  await vi.waitFor(() => expect(maya.last()).toMatchObject({ joins: { jonas: { metas: [{ page: 2 }] } } }), 10_000)

  // Where a server broke off, somebody is back at another one before they are missed there.
  const again = enter(second.channels, 'maya')
  second.channels.show(again.member, { page: 3 })
  const newestFirst = { joins: { maya: { metas: [{ page: 3 }, { page: 1 }] } } }
  await vi.waitFor(() => expect([jonas.last(), maya.last()]).toMatchObject([newestFirst, newestFirst]), 10_000)
  second.channels.leave(again.member)

  const payload = { text: 'å'.repeat(50_000) }
  second.channels.sendMessage('kiln', { event: 'note', payload }, jonas.member)
  second.channels.sendMessage('kiln', { event: 'bytes', payload: Buffer.alloc(30_000, 7) }, jonas.member)
  await vi.waitFor(() => expect(maya.heard.at(-1)).toBeInstanceOf(Buffer), 10_000)
  expect(JSON.parse(String(maya.heard.at(-2)))[4]).toEqual({ type: 'broadcast', event: 'note', payload })
  expect(Buffer.from(maya.heard.at(-1) ?? '').subarray(-30_000)).toEqual(Buffer.alloc(30_000, 7))

  first.channels.leave(maya.member)
  await vi.waitFor(() => expect(jonas.last().leaves).toHaveProperty('maya'), 10_000)
  const aiko = enter(first.channels, 'aiko')
  second.close()
  await vi.waitFor(() => expect(aiko.last().leaves).toHaveProperty('jonas'), 10_000)
}, 60_000)

it('has the server that runs longest do what only one can, until it stops', async () => {
  const oldest = await openServer('oldest')
  const next = await openServer()
  const newest = await openServer('newest')
  await vi.waitFor(
    async () => expect([await newest.ask(), await next.ask(), oldest.ask()]).toEqual(['oldest', 'oldest', undefined]),
    10_000,
  )
  oldest.close()
  await vi.waitFor(
    async () => expect([await newest.ask(), await next.ask()]).toEqual(['It is gone', undefined]),
    10_000,
  )
}, 60_000)
