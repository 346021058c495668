import { randomUUID } from 'node:crypto'
import { deserialize, serialize } from 'node:v8'
import type { Database } from '~/backend/server/database/database'
import type { UnitTask } from '~/backend/server/meetings/forwardingUnit'
import type { Message } from './frames'

/** Somebody who shows as present in a channel, or no longer does. */
export type Shown = { topic: string; id: string; key: string; about?: Record<string, unknown> }

type News =
  | { kind: 'message'; topic: string; message: Message }
  | { kind: 'shown'; shown: Shown }
  /** All who are present at a server: the answer to a `hello`. */
  | { kind: 'everybody'; shown: Shown[] }
  | { kind: 'hello' | 'alive' | 'bye' }
  | { kind: 'task'; to: string; id: string; task: UnitTask }
  | { kind: 'told'; to: string; id: string; told?: unknown; problem?: string }

export type OtherServers = {
  send: (topic: string, message: Message) => void
  show: (shown: Shown) => void
  /** Has the server that runs longest do what only one of them can do. Undefined: it is this one. */
  askOldest: (task: UnitTask) => Promise<unknown> | undefined
  close: () => void
}

/** What this server does with what others say. People of another one are known by its name. */
export type Hearing = {
  message: (topic: string, message: Message) => void
  shown: (server: string, shown: Shown) => void
  everybody: (server: string, shown: Shown[]) => void
  ownPeople: () => Shown[]
  /** Does what another server asks of the oldest one. */
  perform?: (task: UnitTask) => Promise<unknown>
}

const channel = 'other_servers'
/** A notice of the database holds 8000 bytes. */
const pieceLength = 7800
const signOfLife = 10_000
/** A server that was not stopped but broke off is missed after this time. */
const silence = 30_000
const patience = 15_000
/** Whoever is asked says at once that they are there. One that does not has broken off, and people of its meetings wait. */
const reaction = 5_000

/**
 * Hands on what people send each other to the other servers on the same database, in pieces, one after the other. A server
 * that hears of no other one says nothing.
 */
export async function openOtherServers(database: Database, hearing: Hearing): Promise<OtherServers> {
  // The oldest is the first by name.
  const ownName = `${Date.now().toString(36)}-${randomUUID()}`
  const lastHeard = new Map<string, number>()
  const begun = new Map<string, string[]>()
  const asked = new Map<string, { to: string; answer: (news: { told?: unknown; problem?: string }) => void }>()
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
    for (const { to, answer } of asked.values())
      if (to === server) answer({ problem: 'The server that was asked has stopped' })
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
    if (news.kind === 'task' && news.to === ownName) void perform(server, news)
    if (news.kind === 'told') asked.get(news.id)?.answer(news)
  }

  async function perform(to: string, { id, task }: { id: string; task: UnitTask }): Promise<void> {
    tell({ kind: 'alive' })
    try {
      tell({ kind: 'told', to, id, told: await hearing.perform?.(task) })
    } catch (error) {
      tell({ kind: 'told', to, id, problem: error instanceof Error ? error.message : String(error) })
    }
  }

  function askOldest(task: UnitTask): Promise<unknown> | undefined {
    const to = [ownName, ...lastHeard.keys()].sort()[0]!
    if (to === ownName) return
    const id = randomUUID()
    const begun = Date.now()
    return new Promise((resolve, reject) => {
      const answer = ({ told, problem }: { told?: unknown; problem?: string }) => {
        clearTimeout(timer)
        clearTimeout(missing)
        asked.delete(id)
        if (problem === undefined) resolve(told)
        else reject(new Error(problem))
      }
      const timer = setTimeout(answer, patience, { problem: 'The server that was asked did not answer' })
      const missing = setTimeout(() => (lastHeard.get(to) ?? 0) < begun && forget(to), reaction)
      asked.set(id, { to, answer })
      tell({ kind: 'task', to, id, task })
    })
  }

  await database.listen(channel, (notice) => {
    if (isClosed) return
    if (!notice) {
      // The connection was lost for a moment, and with it what was said meanwhile: here and by this server.
      tell({ kind: 'everybody', shown: hearing.ownPeople() })
      return tell({ kind: 'hello' })
    }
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
    askOldest,
    close() {
      clearInterval(living)
      tellOthers({ kind: 'bye' })
      isClosed = true
    },
  }
}
