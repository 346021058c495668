import { compareWords } from '~/packages/core/languages/compareWords'
import type { Database } from '~/packages/db/database.types'
import type { Member } from '~/packages/core/people/membersData'

export type ChatChannel = Omit<
  Database['public']['Functions']['list_chat_channels']['Returns'][number],
  'type' | 'settings' | 'people' | 'role'
> & {
  type: 'public' | 'private' | 'direct'
  settings: { custom_name?: string; owner_id?: string }
  /** Who takes part in a conversation; nobody for channels. */
  people: string[]
  /** Nothing where the person only looks in. */
  role: string | null
  /** Read only; it stands in nobody's list. */
  is_archived?: boolean | null
}

export type People = Map<string, ChatPerson>
export type ChatPerson = Pick<Member, 'user_id' | 'display_name' | 'avatar_url'> & {
  /** As colleagues call them: the first name, unless two have the same. */
  shortName: string
  status?: { emoji: string; text: string }
  /** Still named beside what they wrote, and no longer called or written to. */
  hasLeft?: boolean
}

/** What it takes to name a channel. */
export type NamedChannel = Pick<ChatChannel, 'id' | 'type' | 'name' | 'people' | 'settings'>

/** Those on the other side of a conversation; oneself in one that has nobody else. */
export function othersIn({ people }: Pick<ChatChannel, 'people'>, userId: string): string[] {
  const others = people.filter((id) => id !== userId)
  return others.length > 0 ? others : people
}

/** Whether the other one of a conversation of two works here no more: nobody would read what is written there. */
export function isLeftBehind(channel: Pick<ChatChannel, 'people'>, userId: string, people: People): boolean {
  const [other, ...more] = othersIn(channel, userId)
  return more.length === 0 && people.get(other ?? '')?.hasLeft === true
}

/** How a channel or conversation is called in the lists of a person. */
export function channelTitle(channel: NamedChannel, userId: string, people: People): string {
  if (channel.type !== 'direct') return channel.name ?? ''
  const names = othersIn(channel, userId).map((id) => people.get(id))
  if (names.length <= 1) return names[0]?.display_name ?? channel.settings.custom_name ?? '…'
  if (channel.settings.custom_name) return channel.settings.custom_name
  const [first, second, ...more] = names.map((person) => person?.shortName ?? '…')
  return `${first}, ${second}${more.length > 0 ? ` +${more.length}` : ''}`
}

export const ownerOf = ({ settings, created_by }: ChatChannel): string | null => settings.owner_id ?? created_by

export const isGroup = ({ type, people }: ChatChannel): boolean => type === 'direct' && people.length > 2

type Sorted = { starred: ChatChannel[]; channels: ChatChannel[]; direct: ChatChannel[] }

/** Channels by name, conversations by their last message. */
export function sortChannels(channels: ChatChannel[], titleOf: (channel: ChatChannel) => string): Sorted {
  const byTitle = (one: ChatChannel, other: ChatChannel) => compareWords(titleOf(one), titleOf(other))
  const byTime = (one: ChatChannel, other: ChatChannel) =>
    (other.last_message_at ?? '').localeCompare(one.last_message_at ?? '')
  const rest = channels.filter(({ is_starred, hidden_at }) => !is_starred && !hidden_at)
  return {
    starred: channels.filter(({ is_starred }) => is_starred).sort(byTitle),
    channels: rest.filter(({ type }) => type !== 'direct').sort(byTitle),
    direct: rest.filter(({ type }) => type === 'direct').sort(byTime),
  }
}
