/*
 * Draws the small sign before a channel's name, from its props alone: an avatar for a conversation
 * of at most two people, otherwise an icon.
 */
import { Hash, Lock, Users } from 'lucide-react'
import { Avatar } from '~/shared/ui/Avatar'
import { type ChatChannel, isGroup, othersIn, type People } from './channel'

type Props = { channel: ChatChannel; people: People; userId: string }

/** The sign of a channel, or the face of whom one writes to. */
export function ChannelMark({ channel, people, userId }: Props) {
  if (channel.type === 'direct' && !isGroup(channel)) {
    // In a conversation with nobody else, othersIn gives back oneself, so one's own face is shown.
    const person = people.get(othersIn(channel, userId)[0] ?? '')
    return <Avatar name={person?.display_name ?? ''} url={person?.avatar_url} size={20} />
  }
  const Icon = channel.type === 'direct' ? Users : channel.type === 'private' ? Lock : Hash
  return (
    <span className="flex size-5 shrink-0 items-center justify-center text-subtle-foreground">
      <Icon size={16} aria-hidden />
    </span>
  )
}
