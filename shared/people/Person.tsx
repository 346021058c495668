import { useProfile } from '~/packages/core/people/useProfile'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { Avatar, type AvatarSize } from '~/shared/ui/Avatar'

type Props = {
  id: string | null | undefined
  size?: AvatarSize
  /** The face stands without the name, which is then read aloud and shown under the pointer. */
  isFaceOnly?: boolean
  /** How they were called, for when their profile is gone. */
  formerName?: string
}

/** A colleague by their id, also one who has left. */
export function Person({ id, size = 20, isFaceOnly = false, formerName }: Props) {
  const person = usePerson(id) ?? (formerName ? { name: formerName, url: undefined } : undefined)
  if (!person) return null
  const face = <Avatar name={person.name} url={person.url} size={size} isAlone={isFaceOnly} />
  if (isFaceOnly) return face
  return (
    <span className="inline-flex max-w-full items-center gap-2 align-middle">
      {face}
      <span dir="auto" className="min-w-0 truncate">
        {person.name}
      </span>
    </span>
  )
}

/** Undefined until the person is known. */
function usePerson(id: string | null | undefined) {
  const { members, isLoading } = useWorkspaceMembers()
  const member = members.find((one) => one.user_id === id)
  const { profile } = useProfile(isLoading || member || !id ? undefined : id)
  if (member) return { name: member.display_name, url: member.avatar_url }
  return profile ? { name: profile.display_name || profile.email || '', url: profile.avatar_url } : undefined
}
