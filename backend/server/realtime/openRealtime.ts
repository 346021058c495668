import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { type WebSocket, WebSocketServer } from 'ws'
import { isStranger } from '~/backend/server/account'
import { isEndedSession, service, type Database } from '~/backend/server/database/database'
import { groupBy } from '~/backend/server/groupBy'
import { inPieces } from '~/backend/server/inPieces'
import { limits } from '~/backend/server/limits'
import { performHere, shareUnit } from '~/backend/server/meetings/mediaUnit'
import { Channels, type Member, type RowWish } from './channels'
import { type Served, serveSocket } from './clientSocket'
import { fieldsOf, readFrame, writeFrame, type Message } from './frames'
import { openOtherServers } from './otherServers'
import { visibleChanges, watchRows, type RowChange } from './rowChanges'

export type Realtime = {
  /** Turns a request of the client into its socket. */
  upgrade: (request: IncomingMessage, socket: Duplex, head: Buffer, from: string) => void
  /** Sends to everyone in a channel, by its name. */
  send: (channel: string, message: Message) => void
  /** How many hear a channel at this server. */
  countHearers: (channel: string) => number
  /** Who shows as present in a channel, at any server, by the keys of their pages. */
  present: (channel: string) => Promise<string[]>
  /** Hears what people send in a channel, until the answer is called. */
  hear: (channel: string, heard: (message: Message) => void) => () => void
  /** Ends all sockets; the clients connect again by themselves. */
  close: () => void
}

export async function openRealtime(database: Database, signingKey: string): Promise<Realtime> {
  const channels = new Channels()
  const rows = await watchRows(database, tellMembersFirst(database, channels))
  const hearing = { ...channels.hearing, perform: performHere }
  const others = database.isShared ? await openOtherServers(database, hearing) : undefined
  if (others) {
    channels.connect(others)
    shareUnit(others.askOldest)
  }
  const sockets = new WebSocketServer({ noServer: true, maxPayload: limits.sentAtOnce.person })
  const clients = new Set<Served>()
  sockets.on('connection', (socket: WebSocket, request: IncomingMessage, from: string) => {
    const client = serveSocket(socket, channels, { database, signingKey, rows }, from)
    // Before the socket itself, which hands on what is whole.
    request.socket.prependListener('data', (bytes) => client.arrive(bytes.length))
    clients.add(client)
    socket.once('close', () => clients.delete(client))
  })
  await database.listen('ended_sessions', (id) => clients.forEach((client) => client.endSession(id)))
  await database.listen('changed_rights', (id) => clients.forEach((client) => client.reviewRightsOf(id)))

  return {
    upgrade(request, socket, head, from) {
      const isOurs = request.url?.startsWith('/realtime/v1/websocket')
      if (isOurs)
        sockets.handleUpgrade(request, socket, head, (client) => sockets.emit('connection', client, request, from))
      else socket.end('HTTP/1.1 404 Not Found\r\n\r\n')
    },
    send: (channel, message) => channels.sendMessage(`realtime:${channel}`, message),
    countHearers: (channel) => channels.countHearers(`realtime:${channel}`),
    present: async (channel) => channels.present(`realtime:${channel}`),
    hear(channel, heard) {
      const member: Member = {
        topic: `realtime:${channel}`,
        joinRef: null,
        caller: service,
        send(data) {
          // Bytes are for pages alone.
          if (typeof data !== 'string') return
          const { event, payload } = fieldsOf(readFrame(Buffer.from(data), false).payload)
          heard({ event: String(event), payload })
        },
        hearsItself: false,
        isAnswered: false,
        presenceKey: '',
        seesPresence: false,
        wishes: [],
      }
      channels.enter(member)
      return () => channels.leave(member)
    },
    close() {
      rows.close()
      others?.close()
      for (const socket of sockets.clients) socket.close(1012, 'The server starts again')
      sockets.close()
    },
  }
}

const rowOf = (change: RowChange) => change.record ?? change.old_record ?? {}

const isWished = ({ command, fits }: RowWish, change: RowChange) =>
  (command === '*' || command === change.command) && fits(rowOf(change))

/** A session without the code of an authenticator has fewer rights than another one of the same person. */
const identityOf = ({ caller: { role, claims } }: Member) =>
  JSON.stringify([role, claims.sub, claims.session_id, claims.aal])

/** What goes wrong for one person keeps nothing from the others. */
function seeNothing(error: unknown): RowChange[] {
  if (!isEndedSession(error)) console.error('[realtime]', error instanceof Error ? error.message : error)
  return []
}

type Hearer = { member: Member; wishes: RowWish[] }

const hearersOf = (members: Member[], table: string): Hearer[] =>
  members
    .map((member) => ({ member, wishes: member.wishes.filter((wish) => wish.table === table) }))
    .filter(({ wishes }) => wishes.length > 0)

/** Strangers hear of changes once all others have: of what came meanwhile at once, so that nobody waits for them, however many they are. */
function tellMembersFirst(database: Database, channels: Channels): (changes: RowChange[]) => Promise<void> {
  let later: RowChange[] = []
  let isTelling = false
  const membersWho = (areStrangers: boolean) =>
    channels.members.filter(({ caller }) => isStranger(caller) === areStrangers)

  async function tellStrangers(): Promise<void> {
    if (isTelling) return
    isTelling = true
    while (later.length > 0) {
      const changes = later
      later = []
      // oxlint-disable-next-line no-await-in-loop -- in the order in which they happened
      await tellOfChanges(database, membersWho(true), changes)
    }
    isTelling = false
  }

  return async (changes) => {
    await tellOfChanges(database, membersWho(false), changes)
    later.push(...changes)
    tellStrangers().catch((error: unknown) => {
      isTelling = false
      console.error('[realtime] Row changes were lost:', error)
    })
  }
}

/** Asks once a session and table which of the changes they may see, however many pages they have open. */
async function tellOfChanges(database: Database, all: Member[], changes: RowChange[]): Promise<void> {
  const tables = groupBy(changes, (change) => change.relation)
  const concerned = all.filter(({ wishes }) => wishes.some(({ table }) => tables.has(table)))
  for (const members of groupBy(concerned, identityOf).values()) {
    for (const [table, ofTable] of tables) {
      const hearers = hearersOf(members, table)
      const wanted: RowChange[] = []
      await inPieces(hearers.length > 0 ? ofTable : [], (change) => {
        if (hearers.some(({ wishes }) => wishes.some((wish) => isWished(wish, change)))) wanted.push(change)
      })
      const caller = wanted.length > 0 && members[0]?.caller
      const seen = caller ? await visibleChanges(database, caller, table, wanted).catch(seeNothing) : []
      await inPieces(seen, (change) => hearers.forEach((hearer) => tell(hearer, change)))
    }
  }
}

function tell({ member, wishes }: Hearer, change: RowChange): void {
  const ids = wishes.filter((wish) => isWished(wish, change)).map((wish) => wish.id)
  if (ids.length === 0) return
  const data = {
    schema: 'public',
    table: change.relation,
    type: change.command,
    commit_timestamp: change.happened_at,
    columns: [],
    record: change.record ?? {},
    old_record: change.old_record ?? {},
    errors: null,
  }
  member.send(
    writeFrame({ joinRef: null, ref: null, topic: member.topic, event: 'postgres_changes', payload: { ids, data } }),
  )
}
