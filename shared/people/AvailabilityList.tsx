import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Member } from '~/packages/core/people/membersData'
import { formatLastActive } from '~/shared/devices/devices'
import { Avatar } from '~/shared/ui/Avatar'
import { useNow } from '~/shared/ui/useNow'

type Shown = Pick<Member, 'user_id' | 'display_name' | 'avatar_url' | 'last_active_at'>

type Props = {
  members: Shown[]
  /** Those who are here now, by their ids. */
  present: Set<string>
  onSelectMember: (userId: string) => void
  /** In pixels; what takes more is scrolled. */
  maxHeight?: number
}

/** The others are in the list of members. */
const most = 40

/** People who are here now, and then who was here last. */
export function AvailabilityList({ members, present, onSelectMember, maxHeight = 240 }: Props) {
  const { t } = useTranslation('ui-settings')
  const now = useNow()
  return (
    <ul
      style={{ maxHeight }}
      className="-mx-2 mt-1.5 grid snap-y grid-cols-[repeat(auto-fill,minmax(9.5rem,1fr))] overflow-y-auto"
    >
      {latestFirst(members, present)
        .slice(0, most)
        .map(({ user_id, display_name, avatar_url, last_active_at }) => {
          const isHere = present.has(user_id)
          return (
            <li key={user_id} className="min-w-0 snap-start">
              <button
                type="button"
                onClick={() => onSelectMember(user_id)}
                className="ring-inset-focus flex h-11 w-full items-center gap-2.5 rounded-md px-2 text-start hover:bg-hover"
              >
                <span className="relative flex shrink-0">
                  <Avatar name={display_name} url={avatar_url} />
                  {isHere && (
                    <span className="absolute end-0 bottom-0 size-2 rounded-full bg-green ring-2 ring-background" />
                  )}
                </span>
                <span className="min-w-0 text-xs">
                  <span className="block truncate text-sm leading-tight font-medium">{display_name}</span>
                  <span className={isHere ? 'text-green-text' : 'text-muted-foreground'}>
                    {isHere
                      ? t('team.hereNow', 'Here now')
                      : last_active_at
                        ? formatLastActive(last_active_at, t, now)
                        : t('team.noRecentActivity', 'No recent activity')}
                  </span>
                </span>
              </button>
            </li>
          )
        })}
    </ul>
  )
}

function latestFirst(members: Shown[], present: Set<string>): Shown[] {
  const seen = ({ user_id, last_active_at }: Shown) => (present.has(user_id) ? '~' : (last_active_at ?? ''))
  return members.toSorted((one, other) => (seen(one) === seen(other) ? 0 : seen(one) > seen(other) ? -1 : 1))
}
