import type { Caller } from '~/backend/server/database/database'
import { writeFrame, writeMessage, type Message } from './frames'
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

type Room = { members: Set<Member>; presence: Presence<Member> }

/** Everyone who is in a channel at this moment. Nothing of it is stored. */
export class Channels {
  #rooms = new Map<string, Room>()

  get members(): Member[] {
    return [...this.#rooms.values()].flatMap((room) => [...room.members])
  }

  enter(member: Member): void {
    const room = this.#rooms.get(member.topic) ?? { members: new Set(), presence: new Presence() }
    room.members.add(member)
    this.#rooms.set(member.topic, room)
  }

  leave(member: Member): void {
    this.hide(member)
    const room = this.#rooms.get(member.topic)
    room?.members.delete(member)
    if (room?.members.size === 0) this.#rooms.delete(member.topic)
  }

  sendMessage(topic: string, message: Message, from?: Member): void {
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
    const room = this.#rooms.get(member.topic)
    if (room) tellOfPresence(room, member.topic, room.presence.show(member, member.presenceKey, about))
  }

  hide(member: Member): void {
    const room = this.#rooms.get(member.topic)
    const change = room?.presence.hide(member)
    if (room && change) tellOfPresence(room, member.topic, change)
  }
}

const presenceFrame = (topic: string, event: string, payload: unknown) =>
  writeFrame({ joinRef: null, ref: null, topic, event, payload })

function tellOfPresence(room: Room, topic: string, change: PresenceChange): void {
  const data = presenceFrame(topic, 'presence_diff', change)
  for (const member of room.members) if (member.seesPresence) member.send(data)
}
