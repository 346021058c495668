import { groupsOf } from '~/app/src/settings/team/members/members'
import { ColorDot } from '~/shared/people/roles/ColorDot'
import { useTeamGroups } from './useTeamGroups'

/** The groups that somebody is in. */
export function GroupNames({ userId }: { userId: string }) {
  const groups = groupsOf(useTeamGroups(), userId)
  if (groups.length === 0) return null
  return (
    <span className="inline-flex max-w-full gap-3">
      {groups.map(({ id, name, color }) => (
        <span key={id} className="inline-flex min-w-0 items-center gap-1.5">
          <ColorDot color={color} />
          <span className="min-w-0 truncate">{name}</span>
        </span>
      ))}
    </span>
  )
}
