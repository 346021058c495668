/*
 * Suggests colleagues to write to, as a hook that picks them and a component that shows them as
 * buttons. The caller passes the hook's result to the component, and so can see beforehand whether
 * there is anybody to show.
 */
import { useUserId } from '~/packages/core/identity/useUserId'
import { hasEnded } from '~/packages/core/people/membersData'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { Avatar } from '~/shared/ui/Avatar'
import { useNow } from '~/shared/ui/useNow'
import { type ChatChannel, isGroup } from './channel'
import { useChannelActions } from './useChannelActions'

const most = 8

/** Some of the colleagues with whom the person has not written yet. */
export function useNewColleagues(channels: ChatChannel[]) {
  const userId = useUserId()
  const { members } = useWorkspaceMembers()
  const now = useNow()
  // Groups do not count: having only shared a group of three with someone leaves that person among
  // the suggestions. Oneself is in the set too, which does no harm.
  const known = new Set(
    channels.filter((channel) => channel.type === 'direct' && !isGroup(channel)).flatMap(({ people }) => people),
  )
  // Cut after filtering, so that known or departed colleagues take up none of the eight places.
  // The order is that of the members.
  return members
    .filter((member) => member.user_id !== userId && !known.has(member.user_id) && !hasEnded(member, now))
    .slice(0, most)
}

type Props = { colleagues: ReturnType<typeof useNewColleagues> }

/** A click begins the conversation. */
export function NewColleagues({ colleagues }: Props) {
  const { writeTo } = useChannelActions()
  return colleagues.map(({ user_id, display_name, avatar_url }) => (
    <button
      key={user_id}
      type="button"
      onClick={() => void writeTo([user_id])}
      className="flex h-8 w-full items-center gap-2.5 rounded-md px-2 text-start text-sm text-sidebar-foreground hover:bg-hover max-md:h-12 max-md:text-base pointer-coarse:h-11"
    >
      <Avatar name={display_name} url={avatar_url} size={20} />
      <span className="min-w-0 flex-1 truncate">{display_name}</span>
    </button>
  ))
}
