import { CircleCheck, Inbox, Stamp } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { text } from '~/packages/core/text'

const tiles = [
  {
    key: 'tasks',
    label: text('essentials:myWork.tasks', 'Tasks'),
    icon: CircleCheck,
    color: 'text-blue-text',
    to: (userId: string) => `/essentials/flow/projects/all?view=list&assignee=${userId}`,
  },
  {
    key: 'approvals',
    label: text('essentials:myWork.approvals', 'Approvals'),
    icon: Stamp,
    color: 'text-amber-text',
    to: () => '/essentials/flow/approvals',
  },
  {
    key: 'requests',
    label: text('essentials:myWork.requests', 'Requests'),
    icon: Inbox,
    color: 'text-purple-text',
    to: (userId: string) => `/essentials/flow/requests?view=list&assigned_to=${userId}`,
  },
] as const

/** How much waits, undefined while it is being read. Each leads to the full list. */
export type WorkStats = Partial<Record<(typeof tiles)[number]['key'], number>>

export function FlowStatTiles({ stats }: { stats: WorkStats }) {
  const { t, i18n } = useTranslation('essentials')
  const userId = useUserId()
  return (
    <nav
      aria-label={t('myWork.lists', 'Full lists')}
      className="mb-6 grid grid-cols-2 gap-3 sm:grid-cols-3 max-sm:[&>:first-child]:col-span-2"
    >
      {tiles.map(({ key, label, icon: Icon, color, to }) => (
        <Link
          key={key}
          to={to(userId)}
          className="flex items-center gap-2 rounded-lg border bg-card px-3 py-2 hover:bg-hover sm:gap-3 sm:px-4 sm:py-3"
        >
          <Icon size={18} className={color} aria-hidden />
          <span className="heading tnum text-xl">{stats[key]?.toLocaleString(i18n.language) ?? '–'}</span>
          <span className="min-w-0 truncate text-sm text-muted-foreground">{t(label.key, label.english)}</span>
        </Link>
      ))}
    </nav>
  )
}
