import { CheckCheck } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useAnnouncements } from '~/shared/announcements/useAnnouncements'
import { IconButton } from '~/shared/ui/IconButton'
import { Tabs } from '~/shared/ui/Tabs'
import { AnnouncementList } from './AnnouncementList'
import { mergeItems } from './catchUp'
import { useNotificationCatchUp } from './useNotificationCatchUp'
import { useRequestCatchUp } from './useRequestCatchUp'
import { DoneList } from './DoneList'
import { WaitingList } from './WaitingList'

/** What waits for the person, and what they have done with it. */
export function CatchUpFeed() {
  const { t } = useTranslation('essentials')
  const [view, setView] = useState<'waiting' | 'done' | 'announcements'>('waiting')
  const news = useNotificationCatchUp()
  const requests = useRequestCatchUp()
  const platform = useAnnouncements({ displayModes: ['banner', 'notification'] })
  return (
    <div className="flex h-full min-h-0 flex-col">
      <div className="flex h-12 shrink-0 items-center gap-2 border-b px-4">
        <Tabs
          label={t('catchUp.views', 'Show')}
          variant="segmented"
          value={view}
          onChange={setView}
          tabs={[
            {
              value: 'waiting',
              label: t('catchUp.waiting', 'Waiting'),
              count: news.query.data && mergeItems(news.items, requests.items).length,
            },
            { value: 'done', label: t('catchUp.done', 'Done') },
            {
              value: 'announcements',
              label: t('catchUp.announcements', 'Announcements'),
              count: platform.announcements.length || undefined,
            },
          ]}
        />
        <span className="flex-1" />
        {view === 'waiting' && news.unreadCount > 0 && (
          <IconButton
            icon={CheckCheck}
            label={t('catchUp.markAllDone', 'Mark all as done')}
            onClick={news.markAllRead}
          />
        )}
      </div>
      {view === 'waiting' && <WaitingList news={news} requests={requests} />}
      {view === 'done' && <DoneList news={news} />}
      {view === 'announcements' && <AnnouncementList {...platform} />}
    </div>
  )
}
