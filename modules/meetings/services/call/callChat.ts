import { useSyncExternalStore } from 'react'
import { backendAddress } from '~/packages/db/backendSettings'
import type { MeetingMessage } from '~/packages/core/meetings/meetingMessage'

/** A message as this page has it: on its way, refused, or there. */
export type ShownMessage = MeetingMessage & { state?: 'sending' | 'failed'; files?: File[] }

type Chat = { me: string; messages: readonly ShownMessage[]; phase: 'new' | 'ready' | 'failed'; unread: number }
const empty: Chat = { me: '', messages: [], phase: 'new', unread: 0 }

type Answer = { me: string; messages?: MeetingMessage[]; key?: string; path?: string }
export type AskChat = (body: object) => Promise<Answer>

let chat = empty
let ask: AskChat | undefined
let isOpen = false
const listeners = new Set<() => void>()

function change(part: Partial<Chat>): void {
  chat = { ...chat, ...part }
  listeners.forEach((listener) => listener())
}

const follow = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

export const useCallChat = <Part>(choose: (now: Chat) => Part): Part => useSyncExternalStore(follow, () => choose(chat))

const byTime = (one: MeetingMessage, other: MeetingMessage) => Date.parse(one.createdAt) - Date.parse(other.createdAt)
const merge = (news: ShownMessage[]) => {
  const ids = new Set(news.map(({ id }) => id))
  return [...chat.messages.filter(({ id }) => !ids.has(id)), ...news].toSorted(byTime)
}

/** What was written before one came, and while the line was down. */
async function read(): Promise<void> {
  const asked = ask
  try {
    const answer = await asked?.({ action: 'read' })
    if (answer && asked === ask) change({ me: answer.me, messages: merge(answer.messages ?? []), phase: 'ready' })
  } catch {
    if (chat.phase === 'new') change({ phase: 'failed' })
  }
}

async function store(file: File) {
  const { key = '', path = '' } = (await ask?.({ action: 'file' })) ?? {}
  const mime = file.type || 'application/octet-stream'
  const answer = await fetch(backendAddress + path, { method: 'PUT', body: file, headers: { 'content-type': mime } })
  if (!answer.ok) throw new Error(`The file was not stored: ${answer.status}`)
  return { key, mime, name: file.name.slice(-200) }
}

async function deliver({ id, content, files = [] }: ShownMessage): Promise<void> {
  const mark = (state?: ShownMessage['state']) =>
    change({ messages: chat.messages.map((one) => (one.id === id && one.state ? { ...one, state } : one)) })
  mark('sending')
  try {
    await ask?.({ action: 'write', id, content, files: await Promise.all(files.map(store)) })
    await read()
  } catch {
    mark('failed')
  }
}

export const callChat = {
  begin(asking: AskChat): void {
    ask = asking
    chat = empty
    void read()
  },
  end(): void {
    ask = undefined
    change(empty)
  },
  read: () => void read(),
  receive(message: MeetingMessage): void {
    const isNews = !isOpen && message.personId !== chat.me && !chat.messages.some(({ id }) => id === message.id)
    change({ messages: merge([message]), unread: chat.unread + Number(isNews) })
  },
  receiveReactions(id: string, reactions: MeetingMessage['reactions']): void {
    change({ messages: chat.messages.map((one) => (one.id === id ? { ...one, reactions } : one)) })
  },
  /** While it is open nothing is news. */
  show(isShown: boolean): void {
    isOpen = isShown
    if (isShown) change({ unread: 0 })
  },
  write(content: string, files: File[]): void {
    const message: ShownMessage = {
      id: crypto.randomUUID(),
      personId: chat.me,
      senderName: '',
      content,
      attachments: [],
      reactions: {},
      createdAt: new Date().toISOString(),
      state: 'sending',
      files,
    }
    change({ messages: [...chat.messages, message] })
    void deliver(message)
  },
  sendAgain: (message: ShownMessage) => void deliver(message),
  discard: ({ id }: ShownMessage) => change({ messages: chat.messages.filter((one) => one.id !== id) }),
  async react({ id, reactions }: ShownMessage, emoji: string): Promise<void> {
    const people = reactions[emoji] ?? []
    const next = people.includes(chat.me) ? people.filter((one) => one !== chat.me) : [...people, chat.me]
    callChat.receiveReactions(id, { ...reactions, [emoji]: next })
    await ask?.({ action: 'react', id, emoji }).catch(() => callChat.receiveReactions(id, reactions))
  },
}
