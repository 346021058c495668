import { randomUUID } from 'node:crypto'
import { deserialize, serialize } from 'node:v8'
import type { Database } from '~/backend/server/database/database'
import type { Message } from './frames'

/** Somebody who shows as present in a channel, or no longer does. */
export type Shown = { topic: string; id: string; key: string; about?: Record<string, unknown> }

type News =
  | { kind: 'message'; topic: string; message: Message }
  | { kind: 'shown'; shown: Shown }
  /** All who are present at a server: the answer to a `hello`. */
  | { kind: 'everybody'; shown: Shown[] }
  | { kind: 'hello' | 'alive' | 'bye' }

export type OtherServers = {
  send: (topic: string, message: Message) => void
  show: (shown: Shown) => void
  close: () => void
}

/** What this server does with what others say. People of another one are known by its name. */
export type Hearing = {
  message: (topic: string, message: Message) => void
  shown: (server: string, shown: Shown) => void
  everybody: (server: string, shown: Shown[]) => void
  ownPeople: () => Shown[]
}

const channel = 'other_servers'
/** A notice of the database holds 8000 bytes. */
const pieceLength = 7800
const signOfLife = 10_000
/** A server that was not stopped but broke off is missed after this time. */
const silence = 30_000

/**
 * Hands on what people send each other to the other servers on the same database, in pieces, one after the other. A server
 * that hears of no other one says nothing.
 */
export async function openOtherServers(database: Database, hearing: Hearing): Promise<OtherServers> {
  const ownName = randomUUID()
  const lastHeard = new Map<string, number>()
  const begun = new Map<string, string[]>()
  let waiting: string[] = []
  let sending = Promise.resolve()
  let isClosed = false

  async function sendWaiting(): Promise<void> {
    const pieces = waiting
    waiting = []
    if (pieces.length > 0)
      await database.query('select pg_notify($1, piece) from unnest($2::text[]) piece', [channel, pieces])
  }

  function tell(news: News): void {
    const text = serialize(news).toString('base64')
    const id = randomUUID()
    const count = Math.ceil(text.length / pieceLength)
    for (let place = 0; place < count; place++) {
      const piece = text.slice(place * pieceLength, (place + 1) * pieceLength)
      // The place tells equal pieces apart, of which the database would hand on one.
      waiting.push([ownName, id, place, count, piece].join(' '))
    }
    sending = sending
      .then(sendWaiting)
      .catch((error: unknown) => console.error('[realtime] Other servers were not told:', error))
  }
  const tellOthers = (news: News) => {
    if (lastHeard.size > 0) tell(news)
  }

  function forget(server: string): void {
    lastHeard.delete(server)
    hearing.everybody(server, [])
  }

  function hear(server: string, news: News): void {
    if (news.kind === 'bye') return forget(server)
    // Who was not known has people here of whom nothing was said yet.
    if (!lastHeard.has(server) && news.kind !== 'everybody') tell({ kind: 'hello' })
    lastHeard.set(server, Date.now())
    if (news.kind === 'hello') tell({ kind: 'everybody', shown: hearing.ownPeople() })
    if (news.kind === 'everybody') hearing.everybody(server, news.shown)
    if (news.kind === 'shown') hearing.shown(server, news.shown)
    if (news.kind === 'message') hearing.message(news.topic, news.message)
  }

  await database.listen(channel, (notice) => {
    if (isClosed) return
    // The connection was lost for a moment, and with it what was said meanwhile.
    if (!notice) return tell({ kind: 'hello' })
    const [server = '', id = '', , count, piece = ''] = notice.split(' ')
    if (server === ownName) return
    const pieces = [...(begun.get(id) ?? []), piece]
    if (pieces.length < Number(count)) return void begun.set(id, pieces)
    begun.delete(id)
    hear(server, deserialize(Buffer.from(pieces.join(''), 'base64')))
  })
  tell({ kind: 'hello' })

  const living = setInterval(() => {
    tellOthers({ kind: 'alive' })
    for (const [server, time] of lastHeard) if (Date.now() - time > silence) forget(server)
  }, signOfLife)

  return {
    send: (topic, message) => tellOthers({ kind: 'message', topic, message }),
    show: (shown) => tellOthers({ kind: 'shown', shown }),
    close() {
      clearInterval(living)
      tellOthers({ kind: 'bye' })
      isClosed = true
    },
  }
}
