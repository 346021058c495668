import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { BellOff, CheckCheck } from 'lucide-react'
import { useNavigate } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { sayNotice, sayNoticeDetail } from '~/packages/core/notices/sayNotice'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { groupNames, groupNotificationsByDate } from './notices'
import { coachNoticesQuery, readNotices } from './noticesData'
import { NotificationPrompt } from './NotificationPrompt'

/** What the coach has to tell, by days. Read here it is read in Catch up as well. */
export function NoticesSheet({ onClose }: { onClose: () => void }) {
  const { t, i18n } = useTranslation('glinto')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const query = useQuery(coachNoticesQuery(useUserId()))
  const read = useMutation({
    mutationFn: readNotices,
    meta: { failureTitle: t('notifications.notRead', 'It could not be marked as read') },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['omnar-notifications'] }),
  })
  const unread = (query.data ?? []).flatMap(({ id, is_read }) => (is_read ? [] : [id]))
  return (
    <Sheet
      title={t('tabs.notifications', 'Notifications')}
      onClose={onClose}
      actions={
        unread.length > 0 && (
          <IconButton
            icon={CheckCheck}
            label={t('notifications.readAll', 'Mark all as read')}
            loading={read.isPending}
            onClick={() => read.mutate(unread)}
          />
        )
      }
    >
      <NotificationPrompt />
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('notifications.notLoaded', 'The notifications could not be loaded')}
        empty={
          <EmptyState
            size="panel"
            icon={BellOff}
            title={t('notifications.none', 'Nothing new')}
            text={t('notifications.noneText', 'Reminders and posts to share appear here')}
          />
        }
      >
        {(notices) =>
          groupNotificationsByDate(notices).map(({ label, notifications }) => (
            <section key={label} aria-label={t(groupNames[label].key, groupNames[label].english)}>
              <h3 className="px-4 pt-4 pb-1 text-xs font-medium text-muted-foreground">
                {t(groupNames[label].key, groupNames[label].english)}
              </h3>
              <ul>
                {notifications.map((notice) => (
                  <li key={notice.id}>
                    <button
                      type="button"
                      onClick={() => {
                        if (!notice.is_read) read.mutate([notice.id])
                        onClose()
                        if (notice.link) void navigate(notice.link)
                      }}
                      className="ring-inset-focus flex w-full items-start gap-3 px-4 py-2.5 text-start hover:bg-hover"
                    >
                      <span
                        className={classes('mt-2 size-1.5 shrink-0 rounded-full', !notice.is_read && 'bg-primary')}
                        aria-hidden
                      />
                      <span className="min-w-0 flex-1">
                        <span className={classes('block text-sm', !notice.is_read && 'font-semibold')}>
                          {sayNotice(t, i18n, notice.type, notice.title)}
                          {!notice.is_read && <span className="sr-only"> ({t('notifications.unread', 'unread')})</span>}
                        </span>
                        <span className="block text-xs wrap-anywhere text-muted-foreground">
                          {sayNoticeDetail(t, i18n, notice)}
                        </span>
                      </span>
                      <span className="tnum shrink-0 text-xs text-subtle-foreground">
                        <Moment value={notice.created_at} />
                      </span>
                    </button>
                  </li>
                ))}
              </ul>
            </section>
          ))
        }
      </QueryView>
    </Sheet>
  )
}
