import { useTranslation } from 'react-i18next'
import type { Member } from '~/packages/core/people/membersData'
import { usePresentPeople } from '~/packages/core/people/usePresentPeople'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { formatLastActive } from '~/shared/devices/devices'
import { Avatar } from '~/shared/ui/Avatar'
import { useNow } from '~/shared/ui/useNow'

type Props = {
  onSelectMember: (userId: string) => void
  title?: string
  description?: string
  /** In pixels; what takes more is scrolled. */
  maxHeight?: number
}

/** The others are in the list of members. */
const most = 40

/** Who has the workspace open now, and then who was here last. */
export function LiveAvailabilityCard({ onSelectMember, title, description, maxHeight = 240 }: Props) {
  const { t } = useTranslation('ui-settings')
  const { members } = useWorkspaceMembers()
  const present = usePresentPeople()
  const now = useNow()
  const name = title ?? t('team.liveAvailability', 'Live team availability')
  return (
    <section aria-label={name} className="shrink-0 border-b px-4 py-3 md:px-6">
      <div className="flex flex-wrap items-baseline gap-x-3 text-sm">
        <h2 className="font-semibold">{name}</h2>
        <p className="text-xs text-muted-foreground max-sm:hidden">
          {description ?? t('team.liveAvailabilityDesc', 'See who is active right now across the workspace.')}
        </p>
      </div>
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
    </section>
  )
}

function latestFirst(members: Member[], present: Set<string>): Member[] {
  const seen = ({ user_id, last_active_at }: Member) => (present.has(user_id) ? '~' : (last_active_at ?? ''))
  return members.toSorted((one, other) => (seen(one) === seen(other) ? 0 : seen(one) > seen(other) ? -1 : 1))
}
