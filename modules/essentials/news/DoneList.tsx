import { useQuery } from '@tanstack/react-query'
import { History, Trash2, Undo2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { notificationItem } from './catchUp'
import { CatchUpRow } from './CatchUpRow'
import type { useNotificationCatchUp } from './useNotificationCatchUp'
import { doneNotificationsQuery } from './notificationsData'
import { useItemActions } from './useItemActions'

/** What was done last, to find it again or to take it back. */
export function DoneList({ news }: { news: ReturnType<typeof useNotificationCatchUp> }) {
  const { t } = useTranslation('essentials')
  const done = useQuery(doneNotificationsQuery(useUserId()))
  const { open } = useItemActions(news.markRead)
  return (
    <QueryView
      query={done}
      size="panel"
      skeleton={<Skeleton size="panel" rows={6} />}
      empty={
        <EmptyState
          icon={History}
          title={t('catchUp.nothingDone', 'Nothing done yet')}
          text={t('catchUp.doneUse', 'What you have read or marked as done appears here')}
        />
      }
    >
      {(notifications) => (
        <div className="scroll-region">
          <ul aria-label={t('catchUp.done', 'Done')}>
            {notifications.map((notification) => (
              <CatchUpRow
                key={notification.id}
                item={notificationItem(notification, news.workspaceNames)}
                onOpen={open}
                actions={[
                  {
                    icon: Undo2,
                    label: t('catchUp.bringBack', 'Bring back'),
                    run: () => news.bringBack(notification.id),
                  },
                  { icon: Trash2, label: t('catchUp.delete', 'Delete'), run: () => news.dismiss(notification.id) },
                ]}
              />
            ))}
          </ul>
          <div className="flex justify-center p-4">
            <Button variant="ghost" icon={Trash2} onClick={() => news.clearRead()}>
              {t('catchUp.clear', 'Delete everything done')}
            </Button>
          </div>
        </div>
      )}
    </QueryView>
  )
}
