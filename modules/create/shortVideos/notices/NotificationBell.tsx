import { useQuery } from '@tanstack/react-query'
import { Bell } from 'lucide-react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { coachNoticesQuery } from './noticesData'

/** The coach's own news, with the number of those that nobody has read. */
export function NotificationBell({ onClick }: { onClick: () => void }) {
  const { t } = useTranslation('editor')
  const { data = [] } = useQuery(coachNoticesQuery(useUserId()))
  const unreadCount = data.filter(({ is_read }) => !is_read).length
  return (
    <span className="relative inline-flex">
      <IconButton
        icon={Bell}
        iconSize={18}
        label={
          unreadCount > 0
            ? t('notifications.bellAriaLabelWithCount', 'Notifications ({{unreadCount}} unread)', { unreadCount })
            : t('notifications.bellAriaLabel', 'Notifications')
        }
        onClick={onClick}
      />
      {unreadCount > 0 && (
        <span
          aria-hidden
          className="tnum pointer-events-none absolute -end-1 -top-1 inline-flex h-4 min-w-4 animate-pop items-center justify-center rounded-full bg-amber-soft px-1 text-2xs font-medium text-amber-text"
        >
          {unreadCount > 9 ? '9+' : unreadCount}
        </span>
      )}
    </span>
  )
}
