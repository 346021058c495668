import type { Caller } from '~/backend/server/database/database'
import { writeFrame, writeMessage, type Message } from './frames'
import type { Hearing, OtherServers, Shown } from './otherServers'
import { Presence, type PresenceChange } from './presence'
import type { RowFilter } from './rowFilter'

/** A wish to hear of changed rows, with the number under which the client knows it. */
export type RowWish = { id: number; table: string; command: string; fits: RowFilter }

/** One client in one channel. */
export type Member = {
  topic: string
  joinRef: string | null
  caller: Caller
  send: (data: string | Buffer) => void
  hearsItself: boolean
  /** Whether it wants to know that a message arrived here. */
  isAnswered: boolean
  presenceKey: string
  seesPresence: boolean
  wishes: RowWish[]
}

/** Whoever is at another server shows here by their id. */
type Room = { members: Set<Member>; presence: Presence<Member | string> }

/** Everyone who is in a channel at this moment. Nothing of it is stored. */
export class Channels {
  #rooms = new Map<string, Room>()
  /** Who of this server shows as present, as others know them. */
  #shown = new Map<Member, Shown>()
  #others: Pick<OtherServers, 'send' | 'show'> | undefined

  /** From now on other servers hear what happens here. */
  connect(others: Pick<OtherServers, 'send' | 'show'>): void {
    this.#others = others
  }

  get members(): Member[] {
    return [...this.#rooms.values()].flatMap((room) => [...room.members])
  }

  countHearers(topic: string): number {
    return this.#rooms.get(topic)?.members.size ?? 0
  }

  present(topic: string): string[] {
    return Object.keys(this.#rooms.get(topic)?.presence.state ?? {})
  }

  enter(member: Member): void {
    this.#roomOf(member.topic).members.add(member)
  }

  #roomOf(topic: string): Room {
    const room = this.#rooms.get(topic) ?? { members: new Set(), presence: new Presence() }
    this.#rooms.set(topic, room)
    return room
  }

  #removeEmpty(topic: string): void {
    const room = this.#rooms.get(topic)
    if (room?.members.size === 0 && room.presence.isEmpty) this.#rooms.delete(topic)
  }

  leave(member: Member): void {
    this.hide(member)
    this.#rooms.get(member.topic)?.members.delete(member)
    this.#removeEmpty(member.topic)
  }

  sendMessage(topic: string, message: Message, from?: Member): void {
    this.#others?.send(topic, message)
    this.#deliver(topic, message, from)
  }

  #deliver(topic: string, message: Message, from?: Member): void {
    const data = writeMessage(topic, message)
    for (const member of this.#rooms.get(topic)?.members ?? []) {
      if (member !== from || member.hearsItself) member.send(data)
    }
  }

  /** Tells a member who is there: the client takes over who came and went, then what is said of the others. */
  sendPresence(member: Member): void {
    const state = this.#rooms.get(member.topic)?.presence.state ?? {}
    member.send(presenceFrame(member.topic, 'presence_state', state))
    member.send(presenceFrame(member.topic, 'presence_diff', { joins: state, leaves: {} }))
  }

  show(member: Member, about: Record<string, unknown>): void {
    const { topic, presenceKey: key } = member
    const room = this.#rooms.get(topic)
    if (!room) return
    tellOfPresence(room, topic, room.presence.show(member, key, about))
    const shown = { topic, id: this.#shown.get(member)?.id ?? crypto.randomUUID(), key, about }
    this.#shown.set(member, shown)
    this.#others?.show(shown)
  }

  hide(member: Member): void {
    this.#hide(member.topic, member)
    const shown = this.#shown.get(member)
    if (!shown) return
    this.#shown.delete(member)
    this.#others?.show({ ...shown, about: undefined })
  }

  #hide(topic: string, who: Member | string): void {
    const room = this.#rooms.get(topic)
    const change = room?.presence.hide(who)
    if (room && change) tellOfPresence(room, topic, change)
  }

  /** What others tell of is done here as well, and not told again. */
  get hearing(): Hearing {
    const remote = new Map<string, Map<string, Shown>>()
    const showRemote = (server: string, shown: Shown) => {
      const { topic, id, key, about } = shown
      const people = remote.get(server) ?? new Map<string, Shown>()
      remote.set(server, people)
      if (about) {
        people.set(id, shown)
        const room = this.#roomOf(topic)
        tellOfPresence(room, topic, room.presence.show(id, key, about))
      } else {
        people.delete(id)
        this.#hide(topic, id)
        this.#removeEmpty(topic)
      }
    }
    return {
      message: (topic, message) => this.#deliver(topic, message),
      shown: showRemote,
      everybody: (server, shown) => {
        const ids = new Set(shown.map(({ id }) => id))
        for (const former of remote.get(server)?.values() ?? [])
          if (!ids.has(former.id)) showRemote(server, { ...former, about: undefined })
        for (const one of shown) showRemote(server, one)
      },
      ownPeople: () => [...this.#shown.values()],
    }
  }
}

const presenceFrame = (topic: string, event: string, payload: unknown) =>
  writeFrame({ joinRef: null, ref: null, topic, event, payload })

function tellOfPresence(room: Room, topic: string, change: PresenceChange): void {
  const data = presenceFrame(topic, 'presence_diff', change)
  for (const member of room.members) if (member.seesPresence) member.send(data)
}
