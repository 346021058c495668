import { useQuery } from '@tanstack/react-query'
import { History, Trash2, Undo2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { noticeOf, notificationItem, type CatchUpItem } from './catchUp'
import { mergeItems } from './mergeItems'
import { CatchUpRow, type RowAction } from './CatchUpRow'
import type { Notification } from './notifications'
import type { useNotificationCatchUp } from './useNotificationCatchUp'
import { doneNotificationsQuery } from './notificationsData'
import { useItemActions } from './useItemActions'
import type { OfferedItems } from './useOfferedItems'

type Props = { news: ReturnType<typeof useNotificationCatchUp>; offered: OfferedItems }

const doneAt = (item: CatchUpItem) => noticeOf(item)?.read_at ?? item.sortTs

/** What was done last, to find it again or to take it back. */
export function DoneList({ news, offered }: Props) {
  const { t } = useTranslation('essentials')
  const done = useQuery(doneNotificationsQuery(useUserId()))
  const { open } = useItemActions(news.markRead, offered.act)
  const merged = (notifications: Notification[]) => {
    const told = notifications.map((notification) => notificationItem(notification, news.workspaceNames))
    return mergeItems(told, [], offered.items).toSorted((a, b) => (doneAt(a) < doneAt(b) ? 1 : -1))
  }
  const actionsOf = (item: CatchUpItem): RowAction[] => {
    if (item.source === 'offer') {
      return item.ref.actions.map((action) => ({ ...action, run: (one) => void offered.act(one, action) }))
    }
    const { id } = item.ref
    return [
      { icon: Undo2, label: t('catchUp.bringBack', 'Bring back'), run: () => news.bringBack(id) },
      { icon: Trash2, label: t('catchUp.delete', 'Delete'), run: () => news.dismiss(id) },
    ]
  }
  return (
    <QueryView
      query={done}
      size="panel"
      skeleton={<Skeleton size="panel" rows={6} />}
      empty={
        offered.items.length === 0 && (
          <EmptyState
            icon={History}
            title={t('catchUp.nothingDone', 'Nothing done yet')}
            text={t('catchUp.doneUse', 'What you have read or marked as done appears here')}
          />
        )
      }
    >
      {(notifications) => (
        <div className="scroll-region">
          <ul aria-label={t('catchUp.done', 'Done')}>
            {merged(notifications).map((item) => (
              <CatchUpRow key={item.id} item={item} onOpen={open} actions={actionsOf(item)} />
            ))}
          </ul>
          <div className="flex justify-center p-4">
            <Button variant="ghost" icon={Trash2} onClick={() => news.clearRead()}>
              {t('catchUp.clear', 'Delete notices that are done')}
            </Button>
          </div>
        </div>
      )}
    </QueryView>
  )
}
